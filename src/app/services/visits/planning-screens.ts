/** Settings in which the screens for planning visits differ. */
export interface PlanningScreen {
  /**
   * Whether users can't plan visits to distributors that are marked for closing. Visits to points of sale
   * that are marked for closing can't be planned on any screen.
   */
  refusesClosingDistributors?: boolean;
  /** Whether a tap outside the dialog for planning a visit closes the dialog. */
  closesOnOutsideTap?: boolean;
  /**
   * Whether the user is asked which alerts about the point of sale the visit deals with. The selected alerts
   * are then closed.
   */
  asksForAlerts?: boolean;
  /**
   * Whether the visit is planned as the answer to an alert. If the alert is marked as critical, the visit is
   * too.
   */
  answersAlert?: boolean;
  /**
   * Whether planning a visit also marks the recurring visit to the point of sale as planned, so that the
   * agenda no longer suggests it.
   */
  marksOutletAsPlanned?: boolean;
}

export const planningScreens = {
  home: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: true },
  agenda: { refusesClosingDistributors: true, asksForAlerts: true, marksOutletAsPlanned: true },
  /**
   * Page of a visit, where users plan the next visit. The agenda continues to suggest the recurring visit to
   * the point of sale, because it stays due until the current visit is closed.
   */
  visit: { refusesClosingDistributors: true },
  accountOverview: {
    refusesClosingDistributors: true,
    closesOnOutsideTap: true,
    asksForAlerts: true,
    marksOutletAsPlanned: true,
  },
  accountVisits: { marksOutletAsPlanned: true },
  pastVisit: { asksForAlerts: true, marksOutletAsPlanned: true },
  /**
   * List of alerts, where users plan a visit as the answer to an alert. The agenda continues to suggest the
   * recurring visit to the point of sale, because it may still be due.
   */
  alerts: {
    refusesClosingDistributors: true,
    closesOnOutsideTap: true,
    answersAlert: true,
  },
} satisfies Record<string, PlanningScreen>;

export type PlanningScreenName = keyof typeof planningScreens;
