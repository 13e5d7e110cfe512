import { amount, flag, ifPresent, optional, recordOf, text } from './record';

/** An action plan agreed with a distributor. Its form saves all fields, except those in `plan-fields.ts`. */
export class ActionPlan extends recordOf({
  Velmo_fld_comentario__c: ifPresent(text),
  Velmo_fld_comoHacer__c: ifPresent(text),
  Velmo_fld_cualSituacion__c: ifPresent(text),
  Velmo_fld_descripcion__c: ifPresent(text),
  Velmo_fld_diagnosticoSituacion__c: ifPresent(text),
  /** ID of the distributor. */
  Velmo_fld_distribuidor__c: ifPresent(text),
  /** State of the plan, an `EstadoPlanAccion` value. */
  Velmo_fld_estado__c: ifPresent(text),
  Velmo_fld_fin__c: ifPresent(optional),
  /** ID of the user who manages the plan. */
  Velmo_fld_gestor__c: ifPresent(text),
  Id: ifPresent(text),
  Velmo_fld_inicio__c: ifPresent(optional),
  Name: ifPresent(text),
  Velmo_fld_numeroOperacion__c: ifPresent(text),
  Velmo_fld_objetivo__c: ifPresent(amount),
  OwnerId: ifPresent(text),
  Velmo_fld_queHacer__c: ifPresent(text),
  Velmo_fld_tipo__c: ifPresent(text),
  /** Address to which the plan was last emailed. */
  Velmo_fld_email__c: ifPresent(text),
  /** Whether the plan was emailed, as a code from the org's picklist. */
  Velmo_fld_estadodeenvio__c: ifPresent(text),
  /** Day on which the plan was last emailed. */
  Velmo_fld_fechaultimoenvio__c: ifPresent(text),
  /** `Id` of the visit in which the plan was made. */
  Velmo_fld_idVisita__c: ifPresent(text),
}) {}

/** A follow-up of an action plan: a record of its progress on a certain day. */
export class SeguimientoPlan extends recordOf({
  Fecha__c: ifPresent(text),
  /** Whether the action plan was finished on the day of this follow-up. */
  Finalizado__c: ifPresent(flag),
  Id: ifPresent(text),
  Plan_de_Accion__c: ifPresent(text),
  Resultado__c: ifPresent(amount),
}) {}
