import { isDeepStrictEqual } from 'node:util';
import type { Org } from '../org';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { putLines, rowOf, rowsBy } from './rows';

const object = 'Velmo_obj_visibilidad__c';
const owner = 'Velmo_fld_pdv__c';

/** What should be seen of the brand, in the order in which it is saved. What is marked has to be there. */
const elements = {
  EXPERIENCIA: ['Tirador Briolan *', 'Copa Briolan *', 'Ritual de servicio', 'Carta de cervezas'],
  CALIDAD: ['Vaso de marca *', 'Grifo limpio *', 'Barril en frío *', 'Doble tiraje', 'Posavasos'],
  VISIBILIDAD: ['Medallón en el grifo *', 'Luminoso en fachada', 'Sombrillas', 'Pizarra', 'Toldo'],
};
const groups = Object.keys(elements);

/** They are made when they are first asked for. Nobody has looked at the last ones of a list yet. */
function elementsOf(org: Org, { Id, KX_fld_id__c }: Row): Row[] {
  const outlet = Id as string;
  if (!rowsBy(org, object, owner, outlet).length) {
    const lines = Object.entries(elements).flatMap(([group, names]) =>
      names.map((name, at) => ({
        Name: `VIS-${KX_fld_id__c}-${group[0]}${at + 1}`,
        Velmo_fld_grupo__c: group,
        Velmo_fld_parametros__c: name.replace(' *', ''),
        Velmo_fld_obligatorio__c: name.endsWith('*'),
        ...(at < 3 && { Velmo_fld_activado__c: (Number(KX_fld_id__c) + at) % 3 > 0 }),
      })),
    );
    putLines(org, object, owner, outlet, lines);
  }
  return rowsBy(org, object, owner, outlet);
}

const outletOf = (org: Org, id: string) => {
  const account = rowOf(org, 'Account', id);
  return account?.['VELMO_fld_CumplimientoPorcentaje__c'] === undefined ? undefined : account;
};
const refused = (mensajeRespuesta: string) => ({ codigoRespuesta: '404', mensajeRespuesta });
const missing = refused('La cuenta no tiene propuesta de valor');

/** What can be seen of the brand at a point of sale. Distributors have nothing to show. */
export const getVisibilidad: ApexRoute = ({ org, path: [id] }) => {
  const outlet = outletOf(org, id);
  if (!outlet) return { resp: missing };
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

/** Takes the whole list, of which only the marks may have changed, and their number. */
export const postVisibilidad: ApexRoute = ({ org, path: [id], body }) => {
  const outlet = outletOf(org, id);
  if (!outlet) return missing;
  const { listVisibilidad, cumplimiento } = body as {
    listVisibilidad: Row[];
    cumplimiento: string;
  };
  const unmarked = (rows: Row[]) => rows.map((row) => ({ ...row, Velmo_fld_activado__c: null }));
  if (!isDeepStrictEqual(unmarked(listVisibilidad), unmarked(elementsOf(org, outlet))))
    return refused('Los elementos no son los del punto de venta');
  const active = listVisibilidad.filter((row) => row['Velmo_fld_activado__c'] === true);
  if (cumplimiento !== `${active.length}/${listVisibilidad.length}`)
    return refused('El cumplimiento no es el de los elementos');
  putLines(org, object, owner, id, listVisibilidad);
  return { codigoRespuesta: '200', mensajeRespuesta: '' };
};
