import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/** The next medal, as long as there is one. */
const potential: Record<string, string> = { B: 'P', P: 'O', O: 'O' };

/** The medal that a point of sale could have. One without a segmentation has no volumes to go by. */
export const opbPotencialPdv: ApexRoute = ({ org, query }) => {
  const [segmentation] = rowsBy(
    org,
    'KX_obj_segmentacion__c',
    'KX_fld_pdv__c',
    query.get('idCuenta'),
  );
  const opbPdv = potential[segmentation?.['KX_fld_opb__c'] as string];
  return opbPdv
    ? { codigoRespuesta: 'OK', opbPdv }
    : { codigoRespuesta: 'KO', mensaje: 'Faltan datos de volumen' };
};
