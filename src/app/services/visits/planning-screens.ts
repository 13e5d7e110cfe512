import { developerNames } from '../../constants/codes';

/** What is different on the screens where a visit is planned. */
export interface PlanningScreen {
  /** A distributor that closes down gets no visit, as no such point of sale does on any screen. */
  refusesClosingDistributors?: boolean;
  /** A tap beside the wizard closes it. */
  closesOutside?: boolean;
  /** The user says with which alerts of the point of sale the visit deals. */
  asksForAlerts?: boolean;
  /** The visit is the answer to an alert, and as critical as that. */
  answersAlert?: boolean;
  /** By the visit's type, whether its point of sale is marked as planned, and so due no more. */
  marksOutletAfter: (type: string) => boolean;
}

const always = () => true;

export const planningScreens = {
  home: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAfter: always },
  agenda: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAfter: always },
  /** During a visit its next one is planned: the point of sale stays due until this one is closed. */
  visit: { refusesClosingDistributors: true, marksOutletAfter: () => false },
  accountOverview: {
    refusesClosingDistributors: true,
    closesOutside: true,
    asksForAlerts: true,
    marksOutletAfter: always,
  },
  accountVisits: {
    marksOutletAfter: (type) => type !== developerNames.event.Velmo_rt_visitaPromotorBH,
  },
  pastVisit: { asksForAlerts: true, marksOutletAfter: always },
  /** The alert is dealt with by the visit. The point of sale may be due for another reason. */
  alerts: {
    refusesClosingDistributors: true,
    closesOutside: true,
    answersAlert: true,
    marksOutletAfter: () => false,
  },
} satisfies Record<string, PlanningScreen>;

export type PlanningScreenName = keyof typeof planningScreens;
