import { EstadoPlanAccion } from '../../../constants/codes';
import type { ActionPlan } from '../../../models/action-plan';

/** Fields of an action plan that the user fills in, with their initial values. */
const emptyFields: Partial<ActionPlan> = {
  Velmo_fld_descripcion__c: '',
  Velmo_fld_tipo__c: '',
  Velmo_fld_comentario__c: '',
  Velmo_fld_inicio__c: '',
  Velmo_fld_fin__c: '',
  Velmo_fld_cualSituacion__c: '',
  Velmo_fld_queHacer__c: '',
  Velmo_fld_objetivo__c: null,
};
const editableFieldNames = Object.keys(emptyFields) as (keyof ActionPlan)[];

/**
 * Returns the fields of a new action plan. `idVisita` is the ID of the visit in which the user makes the
 * plan.
 */
export const newPlanFields = (
  userId: string,
  distribuidorId: string,
  idVisita?: string,
): Partial<ActionPlan> => ({
  ...emptyFields,
  Velmo_fld_distribuidor__c: distribuidorId,
  Velmo_fld_gestor__c: userId,
  OwnerId: userId,
  Velmo_fld_estado__c: EstadoPlanAccion.TRATAMIENTO,
  ...(idVisita && { Velmo_fld_idVisita__c: idVisita }),
});

const fieldsOf = (plan: ActionPlan, names: (keyof ActionPlan)[]): Partial<ActionPlan> =>
  Object.fromEntries(names.map((name) => [name, plan[name]]));

/**
 * Returns the fields of an action plan that the button "Guardar" saves. They don't include the plan's state,
 * which other buttons change, nor the fields that mark the plan as sent.
 */
export const editableFields = (plan: ActionPlan) => fieldsOf(plan, editableFieldNames);

/**
 * Returns the fields of an action plan that the user has changed. `original` has the values before the
 * changes. If it is missing, returns the fields that the user has filled in.
 */
export const changedFields = (plan: ActionPlan, original: Partial<ActionPlan> = emptyFields) =>
  fieldsOf(
    plan,
    editableFieldNames.filter((name) => (plan[name] ?? '') !== (original[name] ?? '')),
  );
