import { asGiven, flag, recordOf, text } from './record';

/**
 * A visit or another activity of the agenda. Where it is imported it hides the browser's own `Event`, which is
 * `globalThis.Event` there.
 */
export class Event extends recordOf({
  Id: text,
  /** Whose agenda holds the visit. */
  OwnerId: text,
  ActivityDate: text,
  StartDateTime: text,
  EndDateTime: text,
  RecordTypeId: text,
  /** A visit made on the tablet takes its record type's name. */
  Subject: text,
  Description: text,
  /** The point of sale or distributor visited. */
  Velmo_fld_cuenta__c: text,
  /** The sales manager whom an office or accompaniment activity concerns. */
  Velmo_fld_gestorComercial__c: text,
  /** User ids joined by ";". */
  Velmo_fld_participantes__c: text,
  /** One of `EstadoVisita`. */
  Velmo_fld_estado__c: text,
  Velmo_fld_fechaProximaVisita__c: text,
  Velmo_fld_comentarioProximaVisita__c: text,
  /** Where a generic visit takes place. */
  Velmo_fld_codigoPostal__c: text,
  Velmo_fld_direccion__c: text,
  Velmo_fld_nombrePdv__c: text,
  Velmo_fld_distribuidor__c: text,
  Velmo_fld_clientesCompetencia__c: asGiven<number>(),
  Velmo_fld_clientesPropios__c: asGiven<number>(),
  Velmo_fld_clientesVisitados__c: asGiven<number>(),
  Velmo_fld_conclusionesMercado__c: text,
  Velmo_fld_conclusionesPreventa__c: text,
  Velmo_fld_comentario__c: text,
  Velmo_fld_nif__c: text,
  /** Picklist values joined by ";", as far as `Velmo_fld_tipoDeVisita__c` allows them. */
  Velmo_fld_objetivos__c: text,
  Velmo_fld_tipoDeVisita__c: text,
  /** As the objectives, under `Velmo_fld_tipoDeVisita2__c`. */
  Velmo_fld_resultados__c: text,
  Velmo_fld_tipoDeVisita2__c: text,
  Velmo_fld_objetivostxt__c: text,
  Velmo_fld_resultadostxt__c: text,
  /** Day on which the visit was closed or annulled. */
  Velmo_fld_fechaHoraCierre__c: text,
  Velmo_fld_notas__c: text,
  /** The pre-sale representative chosen, and how the manager calls him. */
  Velmo_fld_preventa__c: text,
  Velmo_fld_preventaSegunGestor__c: text,
  /** The local id of the time before the org gave one; what belongs to the visit points at it. */
  Velmo_fld_idVelmo__c: text,
  Velmo_fld_visitaCritica__c: flag,
  /** Title of a generic activity. */
  Velmo_fld_descActOtros__c: text,
}) {}
