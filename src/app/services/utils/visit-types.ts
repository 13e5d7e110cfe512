import { activityKindOf } from '../../constants/activity-kinds';
import {
  ActivityColors,
  developerNames,
  EstadoVisita,
  type EventType,
} from '../../constants/codes';
import type { Event } from '../../models/event';

// `visitType` is the fixed name of a type of visits in the org, such as "Velmo_rt_visitaPdv".

/** Returns the colour of a visit: dark while it is planned, light afterwards. */
export function getColorByEvent(visitType: string, state: string): string {
  const shades = ActivityColors[visitType as EventType];
  if (!shades) return ActivityColors.Default;
  return state === EstadoVisita.PLANIFICADA ? shades.dark : shades.light;
}

type State = Pick<Event, 'Velmo_fld_estado__c'>;
export const isPlanned = (visit: State) => visit.Velmo_fld_estado__c === EstadoVisita.PLANIFICADA;
export const isClosed = (visit: State) => visit.Velmo_fld_estado__c === EstadoVisita.CERRADA;

/**
 * Whether the user can only read the visit. Sales managers can't edit visits and meetings that their area
 * manager leads.
 */
export const isVisitNoEditableByGCA = (visitType: string, isGCA: boolean) =>
  isGCA && !!activityKindOf(visitType).isLedByAM;

/** Whether the visit comes from Outlook. Visits from Outlook can't be edited in Velmo. */
export const isFromOutlook = (visitType: string) => visitType === 'Velmo_rt_outlook';
/**
 * Other name of `isFromOutlook`, which was agreed with the company. The name is wrong: the function returns
 * true for visits that can't be edited. Call `isFromOutlook` instead.
 */
export const isVisitEditable = isFromOutlook;

export const isOutletVisit = (visitType: string) =>
  activityKindOf(visitType).party?.list === developerNames.account.Pdv;

/** Whether the visit belongs to a point of sale or distributor. */
export const esVisitaConCuenta = (visitType: string) =>
  !!activityKindOf(visitType).party?.fields.includes('Velmo_fld_cuenta__c');

/** Returns the type of activity for visiting a point of sale. Promoters have a type of their own. */
export const outletVisitTypeOf = (profile: string): EventType =>
  profile === developerNames.profile.PRO_QVR ? 'Velmo_rt_visitaPromotorBH' : 'Velmo_rt_visitaPdv';
