import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

/** Euros for each hectolitre that is sold; "Volumen" counts the hectolitres. */
const concepts = {
  Volumen: 1,
  'Venta Bruta': 262,
  Bonificación: 14.5,
  Rappel: 9.2,
  Promoción: 6.4,
  AAEE: 11.8,
  'IFRS (Trade)': 2.1,
  'Margen del distribuidor': 48.6,
  FOB: 3.7,
  'Costes de transporte': 12.9,
  'Inversión BTL': 5.3,
  'Amortización equipos de frío': 7.5,
};

/**
 * The profit and loss of a point of sale, by its customer code and from each of its distributors. There is
 * none of those that are to be closed.
 */
export const getPylDataTable: ApexRoute = ({ org, query }) => {
  const [outlet] = rowsBy(org, 'Account', 'KX_fld_id__c', query.get('idPdv'));
  if (!outlet || outlet['KX_fld_bloqueado__c'])
    return { codigoRespuesta: '404', descripError: 'No hay datos de P&L' };
  const distributors = rowsBy(org, 'KX_obj_relPdvDis__c', 'KX_fld_pdv__c', outlet['Id']).map(
    ({ KX_fld_distribuidor__c }) => rowOf(org, 'Account', KX_fld_distribuidor__c)!,
  );
  const dataRow = distributors.flatMap((distributor, order) =>
    rowsOf(distributor, (Number(outlet['KX_fld_id__c']) % 11) + 4 - order),
  );
  return { codigoRespuesta: '200', descripError: '', dataRow };
};

/** The figures of a distributor who sells so many hectolitres a month. */
function rowsOf({ KX_fld_id__c, Name }: Row, volume: number) {
  const today = new Date();
  const closed = new Date(today.getFullYear(), today.getMonth() - 1);
  const months = closed.getMonth() + 1;
  const month = closed.toLocaleDateString('es', { month: 'long' });
  return Object.entries(concepts).map(([Concepto, rate], at) => {
    const amount = (share: number) => Math.round(100 * rate * volume * share) / 100;
    /** Not everything has grown alike. */
    const before = 0.88 + (at % 5) * 0.04;
    return {
      Concepto,
      Origen: KX_fld_id__c,
      distribuidor: Name,
      dimension: '1',
      mesCierre: `${month} ${closed.getFullYear()}`,
      mesCerrado: amount(1),
      mesAA: amount(before),
      tam: amount(11.6),
      ytd: amount(0.97 * months),
      ytdAA: amount(0.97 * months * before),
    };
  });
}
