import { developerNames } from '../constants/codes';
import type { AlertChoice } from '../models/alert';

/** What is different on the screens where a visit is planned. */
export interface PlanningScreen {
  /** Whoever closes down gets no visit any more. Some screens plan those to distributors all the same. */
  refuses: 'accounts' | 'outlets';
  /** A tap beside the wizard closes it. */
  closesOutside?: boolean;
  /** The user says with which alerts of the point of sale the visit deals. */
  asksForAlerts: boolean;
  /** The org gets the whole record, not only what the user has planned and written. */
  sendsWhole?: boolean;
  /** By the visit's type, whether a point of sale that was due is due no more. */
  marksOutletAfter: (type: string) => boolean;
  /** Whether the list of pending changes names the alerts that were used. */
  listsUsedAlerts?: (alerts: AlertChoice[]) => boolean;
}

const always = () => true;

export const planningScreens = {
  home: { refuses: 'accounts', asksForAlerts: true, sendsWhole: true, marksOutletAfter: always },
  agenda: { refuses: 'accounts', asksForAlerts: true, sendsWhole: true, marksOutletAfter: always },
  /** During a visit its next one is planned: the point of sale stays due until this one is closed. */
  visit: {
    refuses: 'accounts',
    asksForAlerts: false,
    sendsWhole: true,
    marksOutletAfter: () => false,
  },
  accountOverview: {
    refuses: 'accounts',
    closesOutside: true,
    asksForAlerts: true,
    marksOutletAfter: always,
  },
  accountVisits: {
    refuses: 'outlets',
    asksForAlerts: false,
    marksOutletAfter: (type) => type !== developerNames.event.Velmo_rt_visitaPromotorBH,
  },
  pastVisit: {
    refuses: 'outlets',
    asksForAlerts: true,
    marksOutletAfter: always,
    listsUsedAlerts: (alerts) => alerts.every(({ seleccionada }) => seleccionada),
  },
} satisfies Record<string, PlanningScreen>;

export type PlanningScreenName = keyof typeof planningScreens;
