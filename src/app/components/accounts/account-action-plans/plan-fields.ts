import { EstadoPlanAccion } from '../../../constants/codes';
import { ActionPlan } from '../../../models/action-plan';

/**
 * Fields of an action plan that the user can't edit in its form. The form must not send them: an old state,
 * for example, would reopen a finished plan.
 */
const readOnlyFields: (keyof ActionPlan)[] = [
  'Id',
  'Name',
  'OwnerId',
  'Velmo_fld_distribuidor__c',
  'Velmo_fld_email__c',
  'Velmo_fld_estado__c',
  'Velmo_fld_estadodeenvio__c',
  'Velmo_fld_fechaultimoenvio__c',
  'Velmo_fld_gestor__c',
  'Velmo_fld_idVisita__c',
  'Velmo_fld_numeroOperacion__c',
];
const editableFieldNames = ActionPlan.fieldNames.filter((name) => !readOnlyFields.includes(name));

const fieldsOf = (plan: ActionPlan, names: (keyof ActionPlan)[]): Partial<ActionPlan> =>
  Object.fromEntries(names.map((name) => [name, plan[name]]));

export const editableFields = (plan: ActionPlan) => fieldsOf(plan, editableFieldNames);

/**
 * Returns the fields of a new action plan. `idVisita` is the ID of the visit in which the user makes the
 * plan.
 */
export const newPlanFields = (
  userId: string,
  distribuidorId: string,
  idVisita?: string,
): Partial<ActionPlan> => ({
  Velmo_fld_distribuidor__c: distribuidorId,
  Velmo_fld_gestor__c: userId,
  OwnerId: userId,
  Velmo_fld_estado__c: EstadoPlanAccion.TRATAMIENTO,
  ...(idVisita && { Velmo_fld_idVisita__c: idVisita }),
});

/**
 * Returns the fields of an action plan that the user has changed. `original` has the values before the
 * changes. If it is missing, returns the fields that the user has filled in.
 */
export const changedFields = (plan: ActionPlan, original = new ActionPlan()) =>
  fieldsOf(
    plan,
    editableFieldNames.filter((name) => (plan[name] ?? '') !== (original[name] ?? '')),
  );
