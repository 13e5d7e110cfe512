import { amount, flag, ifPresent, number, optional, recordOf, text } from './record';

/** A plan agreed with a distributor. */
export class ActionPlan extends recordOf({
  Velmo_fld_comentario__c: ifPresent(text),
  Velmo_fld_comoHacer__c: ifPresent(text),
  Velmo_fld_cualSituacion__c: ifPresent(text),
  Velmo_fld_descripcion__c: ifPresent(text),
  Velmo_fld_diagnosticoSituacion__c: ifPresent(text),
  /** The distributor with whom the plan was agreed. */
  Velmo_fld_distribuidor__c: ifPresent(text),
  /** One of `EstadoPlanAccion`. */
  Velmo_fld_estado__c: ifPresent(text),
  Velmo_fld_fin__c: ifPresent(optional),
  /** The user who manages the plan. */
  Velmo_fld_gestor__c: ifPresent(text),
  Id: ifPresent(text),
  Velmo_fld_inicio__c: ifPresent(optional),
  Name: ifPresent(text),
  Velmo_fld_numeroOperacion__c: ifPresent(text),
  Velmo_fld_objetivo__c: ifPresent(amount),
  OwnerId: ifPresent(text),
  Velmo_fld_queHacer__c: ifPresent(text),
  Velmo_fld_tipo__c: ifPresent(text),
  /** To whom, and when, the plan was last sent. */
  Velmo_fld_email__c: ifPresent(text),
  Velmo_fld_estadodeenvio__c: ifPresent(text),
  Velmo_fld_fechaultimoenvio__c: ifPresent(text),
  /** `Id` of the visit in which the plan was made. */
  Velmo_fld_idVisita__c: ifPresent(text),
}) {}

/** A look at how a plan is going. */
export class SeguimientoPlan extends recordOf({
  Fecha__c: ifPresent(text),
  /** The plan is finished with this follow-up. */
  Finalizado__c: ifPresent(flag),
  Id: ifPresent(text),
  Plan_de_Accion__c: ifPresent(text),
  Resultado__c: ifPresent(number),
}) {}
