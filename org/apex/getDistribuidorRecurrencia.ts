import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/**
 * Returns the distributors whose representatives a sales manager can accompany for a day. The response is
 * encoded as JSON three times.
 */
export const getDistribuidorRecurrencia: ApexRoute = ({ org }) => {
  const [type] = rowsBy(org, 'RecordType', 'DeveloperName', 'KX_rt_distribuidor');
  const distribuidor = rowsBy(org, 'Account', 'RecordTypeId', type['Id']).map(({ Id, Name }) => ({
    id: Id,
    nombre: Name,
  }));
  const respuesta = distribuidor.length
    ? { codigoRespuesta: '200', mensajeRespuesta: '' }
    : { codigoRespuesta: '204', mensajeRespuesta: 'Sin distribuidores' };
  return JSON.stringify(JSON.stringify({ respuesta, distribuidor }));
};
