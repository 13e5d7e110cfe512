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
  /** Subject of the visit. Visits created on the tablet get the name of their record type. */
  Subject: text,
  Description: text,
  /** ID of the visited point of sale or distributor. */
  Velmo_fld_cuenta__c: text,
  /** ID of the sales manager whom an office meeting or an accompanied visit concerns. */
  Velmo_fld_gestorComercial__c: text,
  /** IDs of the participating users, separated by ";". */
  Velmo_fld_participantes__c: text,
  /** State of the visit, an `EstadoVisita` value. */
  Velmo_fld_estado__c: text,
  Velmo_fld_fechaProximaVisita__c: text,
  Velmo_fld_comentarioProximaVisita__c: text,
  /** Place of a generic visit: postcode, address and name. */
  Velmo_fld_codigoPostal__c: text,
  Velmo_fld_direccion__c: text,
  Velmo_fld_nombrePdv__c: text,
  Velmo_fld_distribuidor__c: text,
  Velmo_fld_clientesCompetencia__c: unchanged<number>(),
  Velmo_fld_clientesPropios__c: unchanged<number>(),
  Velmo_fld_clientesVisitados__c: unchanged<number>(),
  Velmo_fld_conclusionesMercado__c: text,
  Velmo_fld_conclusionesPreventa__c: text,
  Velmo_fld_comentario__c: text,
  Velmo_fld_nif__c: text,
  /** Objectives: picklist values separated by ";". Valid values depend on `Velmo_fld_tipoDeVisita__c`. */
  Velmo_fld_objetivos__c: text,
  Velmo_fld_tipoDeVisita__c: text,
  /** Results: picklist values separated by ";". Valid values depend on `Velmo_fld_tipoDeVisita2__c`. */
  Velmo_fld_resultados__c: text,
  Velmo_fld_tipoDeVisita2__c: text,
  Velmo_fld_objetivostxt__c: text,
  Velmo_fld_resultadostxt__c: text,
  /** Day on which the visit was closed or annulled. */
  Velmo_fld_fechaHoraCierre__c: text,
  Velmo_fld_notas__c: text,
  /** The selected pre-sale representative, and the name that the sales manager typed for them. */
  Velmo_fld_preventa__c: text,
  Velmo_fld_preventaSegunGestor__c: text,
  /** Local ID, from before the org assigned an ID. Records that belong to the visit refer to it. */
  Velmo_fld_idVelmo__c: text,
  Velmo_fld_visitaCritica__c: flag,
  /** Title of a generic activity. */
  Velmo_fld_descActOtros__c: text,
}) {}
