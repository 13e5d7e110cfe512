import { recordOf, text } from './record';

/** A deviation found in a visit, with its cause and the improvement planned for it. */
export class EventResult extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  Accion_de_mejora__c: text,
  Causa__c: text,
  Desviacion__c: text,
}) {}

/**
 * Development plan for a colleague, written after a visit: training, or working days with colleagues in other
 * roles.
 */
export class ActionPlanVisit extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  Acompanamiento_otro_roles__c: text,
  Formacion_Accion_puesto_trabajo__c: text,
  Formacion_Escuela_Ventas__c: text,
  RecordTypeId: text,
}) {}

/** Text about other topics that were discussed in a visit. */
export class ActivityLongText extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  Otros_Temas_a_Tratar__c: text,
}) {}

/**
 * A strength of the colleague whom the user has accompanied on a visit, or a point to work on. The record
 * type says which of the two it is, and only the field for it has a text.
 */
export class ValoracionVisita extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  Punto_a_trabajar_pasos_de_la_visita__c: text,
  Punto_fuerte_pasos_de_la_visita__c: text,
  RecordTypeId: text,
}) {}

/** A question about how a colleague works. The user answers it after accompanying them on a visit. */
export class ComosEvidenciasRead extends recordOf({
  Id: text,
  Tipo__c: text,
  Descripcion__c: text,
  RecordTypeId: text,
}) {}

/** The user's answer to a question about the colleague whom they have accompanied. */
export class ComosEvidenciasWrite extends recordOf({
  Id: text,
  /** `Id` of the visit, despite the field's name. */
  Name: text,
  /** Type of the question, copied from the question's record. */
  Tipo__c: text,
  /** Text of the question, copied from the question's record. */
  Descripcion__c: text,
  Respuesta__c: text,
}) {}
