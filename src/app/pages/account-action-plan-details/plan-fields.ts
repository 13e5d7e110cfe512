import { EstadoPlanAccion } from '../../constants/codes';
import type { ActionPlan } from '../../models/action-plan';

/** What a new plan begins with: nothing is written yet. */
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

/** An update carries them all. The distributor and the manager stay, and only sending a plan marks it as sent. */
const updated = [
  ...(Object.keys(blank) as (keyof ActionPlan)[]),
  'Name',
  'OwnerId',
  'Velmo_fld_comoHacer__c',
  'Velmo_fld_diagnosticoSituacion__c',
  'Velmo_fld_estado__c',
  'Velmo_fld_numeroOperacion__c',
] as const;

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

export const updatedFields = (plan: ActionPlan): Partial<ActionPlan> =>
  Object.fromEntries(updated.map((field) => [field, plan[field]]));
