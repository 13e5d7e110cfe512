import { developerNames } from '../../constants/codes';

/** Settings in which the screens for planning visits differ. */
export interface PlanningScreen {
  /**
   * Whether users can't plan visits to distributors that are marked for closing. For points of sale that are
   * marked for closing, this is so on every screen.
   */
  refusesClosingDistributors?: boolean;
  /** Whether a tap outside the dialog for planning a visit closes the dialog. */
  closesOnOutsideTap?: boolean;
  /**
   * Whether the user is asked which alerts about the point of sale the visit deals with. These alerts are
   * then closed.
   */
  asksForAlerts?: boolean;
  /** Whether the visit is planned as the answer to an alert. It is then critical if the alert is critical. */
  answersAlert?: boolean;
  /**
   * Whether a visit of this type marks its point of sale as planned, so that the agenda no longer suggests a
   * visit there.
   */
  marksOutletAsPlanned: (type: string) => boolean;
}

const always = () => true;

export const planningScreens = {
  home: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: always },
  agenda: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: always },
  /**
   * Page of a visit, where users plan the next visit. This doesn't mark the point of sale as planned, because
   * a visit there stays due until the current one is closed.
   */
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
  /**
   * List of alerts, where users plan a visit as the answer to an alert. This doesn't mark the point of sale
   * as planned, because its regular visit may still be due.
   */
  alerts: {
    refusesClosingDistributors: true,
    closesOnOutsideTap: true,
    answersAlert: true,
    marksOutletAsPlanned: () => false,
  },
} satisfies Record<string, PlanningScreen>;

export type PlanningScreenName = keyof typeof planningScreens;
