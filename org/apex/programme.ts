import type { Org } from '../org';
import type { Row, Value } from '../records';
import { putLines, rowOf, rowsBy } from './rows';

// Helpers for the services of the Lumaro programme.

export const accepted = { codigoRespuesta: '200', mensajeRespuesta: '' };
export const refused = (mensajeRespuesta: string, codigoRespuesta = '404') => ({
  codigoRespuesta,
  mensajeRespuesta,
});

export const distributorOf = (org: Org, id: Value) => ({
  idDistribuidor: id,
  nombreDistribuidor: rowOf(org, 'Account', id)?.['Name'] ?? null,
});

/** Returns the IDs of all distributors that the user manages. */
export const managedBy = (org: Org, userId: string) =>
  rowsBy(org, 'KX_obj_relGes__c', 'KX_fld_gestor__c', userId).map(
    ({ KX_fld_distribuidor__c }) => KX_fld_distribuidor__c,
  );

/** Returns the distributors of a point of sale that take part in the Lumaro programme. */
export const programmeDistributors = (org: Org, outlet: string) =>
  rowsBy(org, 'KX_obj_relPdvDis__c', 'KX_fld_pdv__c', outlet)
    .filter(({ Lum_fld_disLumaro__c }) => Lum_fld_disLumaro__c)
    .map(({ KX_fld_distribuidor__c }) => distributorOf(org, KX_fld_distribuidor__c));

export const productOf = (org: Org, id: Value) => {
  const product = rowOf(org, 'Product2', id);
  return {
    idProducto: id,
    codigoProducto: product?.['KX_fld_materialCodNum__c'] ?? null,
    descripcionProducto: product?.['Name'] ?? null,
    envaseProducto: product?.['KX_fld_jmEnvase__c'] ?? null,
  };
};

/**
 * Replaces all lines of a record, such as the products of an exceptional expense, and returns the status for
 * the response. Changes nothing if a line has an unknown ID or product.
 */
export function replaceLines(
  org: Org,
  object: string,
  ownerField: string,
  id: string,
  lines: Row[],
) {
  const storedIds = rowsBy(org, object, ownerField, id).map(({ Id }) => Id);
  const isValidLine = ({ Id, Lum_fld_producto__c }: Row) =>
    (!Id || storedIds.includes(Id)) && rowOf(org, 'Product2', Lum_fld_producto__c);
  if (!lines.every(isValidLine)) return refused('La lista tiene una línea desconocida');
  putLines(org, object, ownerField, id, lines);
  return accepted;
}
