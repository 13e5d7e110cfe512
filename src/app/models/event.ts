import { unchanged, flag, recordOf, text } from './record';

/**
 * A visit or another activity of the agenda. In files that import this class, the browser's own `Event` is
 * available as `globalThis.Event`.
 */
export class Event extends recordOf({
  Id: text,
  /** ID of the user whose agenda contains the visit. */
  OwnerId: text,
  ActivityDate: text,
  StartDateTime: text,
  EndDateTime: text,
  RecordTypeId: text,
  /** Subject of the visit. Visits planned in Velmo get the name of their record type. */
  Subject: text,
  Description: text,
  /** ID of the visited point of sale or distributor. */
  Velmo_fld_cuenta__c: text,
  /** ID of the sales manager whom the user accompanies on the visit or meets at the office. */
  Velmo_fld_gestorComercial__c: text,
  /** IDs of the participating users, separated by ";". */
  Velmo_fld_participantes__c: text,
  /** State of the visit, an `EstadoVisita` value. */
  Velmo_fld_estado__c: text,
  Velmo_fld_fechaProximaVisita__c: text,
  Velmo_fld_comentarioProximaVisita__c: text,
  /** Postcode of the visited place, if it is no account. */
  Velmo_fld_codigoPostal__c: text,
  /** Address of the visited place, if it is no account. */
  Velmo_fld_direccion__c: text,
  /** Name of the visited place, if it is no account. */
  Velmo_fld_nombrePdv__c: text,
  Velmo_fld_distribuidor__c: text,
  Velmo_fld_clientesCompetencia__c: unchanged<number>(),
  Velmo_fld_clientesPropios__c: unchanged<number>(),
  Velmo_fld_clientesVisitados__c: unchanged<number>(),
  Velmo_fld_conclusionesMercado__c: text,
  Velmo_fld_conclusionesPreventa__c: text,
  Velmo_fld_comentario__c: text,
  Velmo_fld_nif__c: text,
  /**
   * Objectives of the visit: picklist values separated by ";". `Velmo_fld_tipoDeVisita__c` decides which ones
   * are valid.
   */
  Velmo_fld_objetivos__c: text,
  Velmo_fld_tipoDeVisita__c: text,
  /**
   * Results of the visit: picklist values separated by ";". `Velmo_fld_tipoDeVisita2__c` decides which ones
   * are valid.
   */
  Velmo_fld_resultados__c: text,
  Velmo_fld_tipoDeVisita2__c: text,
  Velmo_fld_objetivostxt__c: text,
  Velmo_fld_resultadostxt__c: text,
  /** Day on which the visit was closed or annulled. */
  Velmo_fld_fechaHoraCierre__c: text,
  Velmo_fld_notas__c: text,
  /** ID of the distributor's representative whom the user accompanies, if selected from a list. */
  Velmo_fld_preventa__c: text,
  /** Name of the distributor's representative whom the user accompanies, if typed. */
  Velmo_fld_preventaSegunGestor__c: text,
  /**
   * Local ID, which the visit gets before the org assigns an ID. Objectives and results of the visit refer to
   * this local ID.
   */
  Velmo_fld_idVelmo__c: text,
  Velmo_fld_visitaCritica__c: flag,
  /** Title that the user has given to an activity without an account, such as a trade fair. */
  Velmo_fld_descActOtros__c: text,
}) {}

/**
 * IDs of a visit: its ID in the org, and the local ID that it got when it was created on a tablet
 * (`Velmo_fld_idVelmo__c`). The local ID is empty if the visit was created outside the application.
 */
export type VisitIds = Pick<Event, 'Id' | 'Velmo_fld_idVelmo__c'>;
