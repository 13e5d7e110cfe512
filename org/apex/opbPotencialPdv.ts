import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/** Next higher medal for each medal, by their codes: bronze (B), silver (P) and gold (O). Gold stays gold. */
const nextMedal: Record<string, string> = { B: 'P', P: 'O', O: 'O' };

/**
 * Returns the medal that a point of sale could reach. Rejects points of sale without a segmentation, because
 * their current medal is unknown.
 */
export const opbPotencialPdv: ApexRoute = ({ org, query }) => {
  const [segmentation] = rowsBy(
    org,
    'KX_obj_segmentacion__c',
    'KX_fld_pdv__c',
    query.get('idCuenta'),
  );
  const opbPdv = nextMedal[segmentation?.['KX_fld_opb__c'] as string];
  return opbPdv
    ? { codigoRespuesta: 'OK', opbPdv }
    : { codigoRespuesta: 'KO', mensaje: 'Faltan datos de volumen' };
};
