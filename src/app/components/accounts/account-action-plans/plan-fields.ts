import { EstadoPlanAccion } from '../../../constants/codes';
import type { ActionPlan } from '../../../models/action-plan';

/** What the user writes, as it is in a new plan. */
const blank: Partial<ActionPlan> = {
  Velmo_fld_descripcion__c: '',
  Velmo_fld_tipo__c: '',
  Velmo_fld_comentario__c: '',
  Velmo_fld_inicio__c: '',
  Velmo_fld_fin__c: '',
  Velmo_fld_cualSituacion__c: '',
  Velmo_fld_queHacer__c: '',
  Velmo_fld_objetivo__c: null,
};
const written = Object.keys(blank) as (keyof ActionPlan)[];

/** A plan of the user's with a distributor, and perhaps from a visit to him. */
export const newPlanFields = (
  userId: string,
  distribuidorId: string,
  idVisita?: string,
): Partial<ActionPlan> => ({
  ...blank,
  Velmo_fld_distribuidor__c: distribuidorId,
  Velmo_fld_gestor__c: userId,
  OwnerId: userId,
  Velmo_fld_estado__c: EstadoPlanAccion.TRATAMIENTO,
  ...(idVisita && { Velmo_fld_idVisita__c: idVisita }),
});

const fieldsOf = (plan: ActionPlan, names: (keyof ActionPlan)[]): Partial<ActionPlan> =>
  Object.fromEntries(names.map((name) => [name, plan[name]]));

/** "Guardar" saves nothing else: the state has buttons of its own, and only sending a plan marks it as sent. */
export const writtenFields = (plan: ActionPlan) => fieldsOf(plan, written);

/** What the user has written since the plan was like this. */
export const changedFields = (plan: ActionPlan, before: Partial<ActionPlan> = blank) =>
  fieldsOf(
    plan,
    written.filter((name) => (plan[name] ?? '') !== (before[name] ?? '')),
  );
