import { developerNames } from '../../constants/codes';

/** Differences between the screens on which visits are planned. */
export interface PlanningScreen {
  /** Whether a distributor that is closing down gets no visit. Closing points of sale never get one. */
  refusesClosingDistributors?: boolean;
  /** Whether the wizard closes if the user taps outside it. */
  closesOnOutsideTap?: boolean;
  /** Whether the user chooses which alerts of the point of sale the visit deals with. */
  asksForAlerts?: boolean;
  /** Whether the visit answers an alert, and is critical if the alert is. */
  answersAlert?: boolean;
  /** Whether a visit of this type marks its point of sale as planned, so that it is no longer due. */
  marksOutletAsPlanned: (type: string) => boolean;
}

const always = () => true;

export const planningScreens = {
  home: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: always },
  agenda: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: always },
  /** Plans the next visit during the current one. The point of sale stays due until that is closed. */
  visit: { refusesClosingDistributors: true, marksOutletAsPlanned: () => false },
  accountOverview: {
    refusesClosingDistributors: true,
    closesOnOutsideTap: true,
    asksForAlerts: true,
    marksOutletAsPlanned: always,
  },
  accountVisits: {
    marksOutletAsPlanned: (type) => type !== developerNames.event.Velmo_rt_visitaPromotorBH,
  },
  pastVisit: { asksForAlerts: true, marksOutletAsPlanned: always },
  /** Plans a visit that deals with an alert. The point of sale may still be due for another reason. */
  alerts: {
    refusesClosingDistributors: true,
    closesOnOutsideTap: true,
    answersAlert: true,
    marksOutletAsPlanned: () => false,
  },
} satisfies Record<string, PlanningScreen>;

export type PlanningScreenName = keyof typeof planningScreens;
