import { recordOf, text } from './record';

/** A point that a team meeting went through, proposed beforehand. */
export class PuntosDia extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Punto_del_dia__c: text,
  Evaluacion__c: text,
}) {}

/** A point raised in a team meeting. */
export class PuntosEspecificos extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Cuestion__c: text,
  Evaluacion__c: text,
}) {}

/** A point that every new team meeting is given. */
export class DetallePuntosDia extends recordOf({
  Id: text,
  Punto_del_dia__c: text,
  Evaluacion__c: text,
}) {}

/** The operating plan that a team meeting agreed on. */
export class PlanMes extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Descripcion_del_plan__c: text,
}) {}

/** A pre-sale representative of a distributor. */
export class Preventa extends recordOf({
  /** Code of the distributor. */
  KX_fld_disId__c: text,
  Name: text,
  Id: text,
}) {}
