import { recordOf, text } from './record';

/** A deviation found in a visit, with its cause and the improvement planned for it. */
export class EventResult extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Accion_de_mejora__c: text,
  Causa__c: text,
  Desviacion__c: text,
}) {}

/** Training and accompaniment agreed in a visit. */
export class ActionPlanVisit extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Acompanamiento_otro_roles__c: text,
  Formacion_Accion_puesto_trabajo__c: text,
  Formacion_Escuela_Ventas__c: text,
  RecordTypeId: text,
}) {}

/** Other topics discussed in a visit. */
export class ActivityLongText extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Otros_Temas_a_Tratar__c: text,
}) {}

/** A strength seen in a visit, or a point to improve. */
export class ValoracionVisita extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  /** The record type determines which of the next two texts is filled. */
  Punto_a_trabajar_pasos_de_la_visita__c: text,
  Punto_fuerte_pasos_de_la_visita__c: text,
  RecordTypeId: text,
}) {}

/** A question of the form on accompanied visits. */
export class ComosEvidenciasRead extends recordOf({
  Id: text,
  Tipo__c: text,
  Descripcion__c: text,
  RecordTypeId: text,
}) {}

/** An answer to a question of the form on accompanied visits. */
export class ComosEvidenciasWrite extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  /** Type and description, copied from the question. */
  Tipo__c: text,
  Descripcion__c: text,
  Respuesta__c: text,
}) {}
