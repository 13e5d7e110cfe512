import type { ApexRoute } from './route';
import { rowOf } from './rows';

/**
 * How much of its assortment a point of sale has. Its id stands in the path or is the whole query. Distributors
 * have no assortment. The answer comes inside a text.
 */
export const vision360: ApexRoute = ({ org, path, queryText }) => {
  const account = rowOf(org, 'Account', path[0] || queryText);
  if (!account) {
    const respuesta = { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos para la cuenta' };
    return JSON.stringify({ respuesta });
  }
  const percentage = Number(account['VELMO_fld_CumplimientoPorcentaje__c'] ?? 0);
  const code = Number(account['KX_fld_id__c']);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    // The last one that has ended.
    mes: new Date().getMonth() || 12,
    numeroPorcentaje: percentage,
    numeroPorcentajeAnterior: percentage && (3 * percentage + (code % 100)) / 4,
  });
};
