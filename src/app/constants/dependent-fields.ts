/** Fields of each object that are only valid together, such as the start and end of a visit. */
export const dependentFields: Record<string, string[]> = {
  Condiciones_comerciales__c: ['Fecha_inicio__c', 'Fecha_fin__c'],
  Event: ['StartDateTime', 'EndDateTime'],
  Velmo_obj_planDeAccion__c: ['Velmo_fld_inicio__c', 'Velmo_fld_fin__c'],
};
