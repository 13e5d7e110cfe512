import { recordOf, text } from './record';

/** An agenda item that was proposed before the team meeting. */
export class PuntosDia extends recordOf({
  Id: text,
  /** `Id` of the team meeting, despite the field's name. */
  Name: text,
  Punto_del_dia__c: text,
  Evaluacion__c: text,
}) {}

/** An agenda item that came up during the team meeting. */
export class PuntosEspecificos extends recordOf({
  Id: text,
  /** `Id` of the team meeting, despite the field's name. */
  Name: text,
  Cuestion__c: text,
  Evaluacion__c: text,
}) {}

/** Template of an agenda item that every new team meeting gets. */
export class DetallePuntosDia extends recordOf({
  Id: text,
  Punto_del_dia__c: text,
  Evaluacion__c: text,
}) {}

/** Operating plan for a month, which the participants of a team meeting have agreed on. */
export class PlanMes extends recordOf({
  Id: text,
  /** `Id` of the team meeting, despite the field's name. */
  Name: text,
  Descripcion_del_plan__c: text,
}) {}

/** A representative of a distributor, who sells to points of sale. */
export class Preventa extends recordOf({
  /** Code of the distributor. */
  KX_fld_disId__c: text,
  Name: text,
  Id: text,
}) {}
