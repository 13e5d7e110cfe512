import { recordOf, text } from './record';

/** An agenda item of a team meeting that was proposed in advance. */
export class PuntosDia extends recordOf({
  Id: text,
  /** `Id` of the visit. */
  Name: text,
  Punto_del_dia__c: text,
  Evaluacion__c: text,
}) {}

/** An agenda item that was raised in the team meeting itself. */
export class PuntosEspecificos extends recordOf({
  Id: text,
  /** `Id` of the visit. */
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

/** The monthly operating plan agreed on in a team meeting. */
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
