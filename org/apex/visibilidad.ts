import { isDeepStrictEqual } from 'node:util';
import type { Org } from '../org';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { isOutlet, putLines, rowOf, rowsBy } from './rows';
import { elementsOf, groups, isActive, elementObject, ownerField } from './visibility';

const outletOf = (org: Org, id: string) => {
  const account = rowOf(org, 'Account', id);
  return account && isOutlet(org, account) ? account : undefined;
};
const refused = (mensajeRespuesta: string) => ({ codigoRespuesta: '404', mensajeRespuesta });
const notAnOutlet = refused('La cuenta no tiene propuesta de valor');

/**
 * Returns the visibility elements of a point of sale, which are items that advertise the brand, such as an
 * illuminated sign. Rejects distributors, because they have none.
 */
export const getVisibilidad: ApexRoute = ({ org, path: [id] }) => {
  const outlet = outletOf(org, id);
  if (!outlet) return { resp: notAnOutlet };
  const [segmentation] = rowsBy(org, 'KX_obj_segmentacion__c', 'KX_fld_pdv__c', id);
  const list = elementsOf(org, outlet);
  return {
    resp: { codigoRespuesta: '200', mensajeRespuesta: '' },
    canal: segmentation?.['KX_fld_canal__c'] ?? '',
    medalla: segmentation?.['KX_fld_opb__c'] ?? '',
    marcasPrioritarias: [],
    mapaVisibilidad: Object.fromEntries(
      groups.map((group) => [group, list.filter((row) => row['Velmo_fld_grupo__c'] === group)]),
    ),
  };
};

/**
 * Saves which visibility elements, such as an illuminated sign, a point of sale has. `cumplimiento` is the
 * number of these elements, such as "3/14". Rejects the request if this number is wrong, or if anything else
 * about an element has changed.
 */
export const postVisibilidad: ApexRoute = ({ org, path: [id], body }) => {
  const outlet = outletOf(org, id);
  if (!outlet) return notAnOutlet;
  const { listVisibilidad, cumplimiento } = body as {
    listVisibilidad: Row[];
    cumplimiento: string;
  };
  const withoutFlags = (rows: Row[]) =>
    rows.map((row) => ({ ...row, Velmo_fld_activado__c: null }));
  if (!isDeepStrictEqual(withoutFlags(listVisibilidad), withoutFlags(elementsOf(org, outlet))))
    return refused('Los elementos no son los del punto de venta');
  const active = listVisibilidad.filter(isActive);
  if (cumplimiento !== `${active.length}/${listVisibilidad.length}`)
    return refused('El cumplimiento no es el de los elementos');
  putLines(org, elementObject, ownerField, id, listVisibilidad);
  return { codigoRespuesta: '200', mensajeRespuesta: '' };
};
