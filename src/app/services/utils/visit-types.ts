import {
  ActivityColors,
  developerNames,
  EstadoVisita,
  type EventType,
} from '../../constants/codes';
import type { Event } from '../../models/event';

const visitTypes = developerNames.event;
const typesWithAccount: string[] = [
  visitTypes.Velmo_rt_visitaTelematica,
  visitTypes.Velmo_rt_visitaDistribuidor,
  visitTypes.Velmo_rt_reunionCierreConDistribuidor,
  visitTypes.Velmo_rt_reunionComercialDistribuidor,
  visitTypes.Velmo_rt_visitaPdv,
  visitTypes.Velmo_rt_visitaPromotorBH,
  visitTypes.Velmo_rt_salidaAcompanamientoDistribuidor,
];
const outletVisitTypes: string[] = [
  visitTypes.Velmo_rt_visitaPdv,
  visitTypes.Velmo_rt_visitaPromotorBH,
  visitTypes.Velmo_rt_visitaTelematica,
];
const ledByAM: string[] = [
  visitTypes.Velmo_rt_reunionDeEquipo,
  visitTypes.Velmo_rt_despachoAMGCA,
  visitTypes.Velmo_rt_salidaDeAcompanamientoAMGCA,
];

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
  isGCA && ledByAM.includes(visitType);

/** Whether the visit comes from Outlook. Visits from Outlook can't be edited in Velmo. */
export const isFromOutlook = (visitType: string) => visitType === 'Velmo_rt_outlook';
/**
 * Other name of `isFromOutlook`, which was agreed with the company. The name is wrong: the function returns
 * true for visits that can't be edited. Call `isFromOutlook` instead.
 */
export const isVisitEditable = isFromOutlook;

export const isOutletVisit = (visitType: string) => outletVisitTypes.includes(visitType);

export const esVisitaConCuenta = (visitType: string) => typesWithAccount.includes(visitType);
