import type { Org } from '../org';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';
import { closedMonth, litres, pricePerLitre, salesOf, shareOut, suppliersOf } from './sales';

/** Euros for each hectolitre that is sold; "Volumen" counts the hectolitres. */
const concepts = {
  Volumen: 1,
  'Venta Bruta': 100 * pricePerLitre,
  Bonificación: 14.5,
  Rappel: 9.2,
  Promoción: 6.4,
  AAEE: 11.8,
  Regalos: 1.9,
  'Gasto excepcional': 0.8,
  'IFRS (Trade)': 2.1,
  'Margen del distribuidor': 48.6,
  'Pronto pago': 2.4,
  'Rappel distribuidor': 5.2,
  'Apoyo comercial': 3.1,
  FOB: 3.7,
  'Costes variables': 54.8,
  'Costes de transporte': 12.9,
  'Inversión BTL': 5.3,
  'Morosidad AAEE': 1.2,
  'Mantenimiento ST': 6.4,
  'Amortización equipos de frío': 7.5,
};
/** Only the first distributor of a point of sale pays for events. */
const ofFirst = { ...concepts, 'Eventos BTL': 1.6 };

/**
 * The profit and loss of a point of sale, by its customer code and from each of its distributors. There is
 * none of those that are to be closed, and nothing in it of those that have not bought anything.
 */
export const getPylDataTable: ApexRoute = ({ org, query }) => {
  const [outlet] = rowsBy(org, 'Account', 'KX_fld_id__c', query.get('idPdv'));
  if (!outlet || outlet['KX_fld_bloqueado__c'])
    return { codigoRespuesta: '404', descripError: 'No hay datos de P&L' };
  const suppliers = suppliersOf(org, outlet['Id']);
  const volumes = volumesOf(org, outlet);
  const shares = volumes.map((volume) => shareOut(volume, suppliers));
  const dataRow = suppliers.flatMap((supplier, order) =>
    rowsOf(
      rowOf(org, 'Account', supplier)!,
      order ? concepts : ofFirst,
      shares.map((share) => share[order] / 100),
    ),
  );
  return {
    codigoRespuesta: '200',
    descripError: '',
    dataRow: volumes.some((volume) => volume) ? dataRow : [],
  };
};

/** Litres of the closed month and of the year to date, each beside the year before, and of twelve months. */
function volumesOf(org: Org, outlet: Row): number[] {
  const [current = [], before = []] = salesOf(org, outlet);
  const closed = closedMonth().getMonth();
  return [
    current.slice(closed),
    before.slice(closed, closed + 1),
    current,
    before.slice(0, closed + 1),
    [...before.slice(closed + 1), ...current],
  ].map((months) => litres(months));
}

/** The figures of a distributor who has sold so many hectolitres in each period. */
function rowsOf(distributor: Row, rates: Record<string, number>, hectolitres: number[]) {
  const closed = closedMonth();
  const month = closed.toLocaleDateString('es', { month: 'long' });
  return Object.entries(rates).map(([Concepto, rate], at) => {
    /** A year ago most things were cheaper, each by another share. */
    const before = at ? 0.94 + (at % 5) * 0.02 : 1;
    const [mesCerrado, mesAA, ytd, ytdAA, tam] = hectolitres.map(
      (volume, period) => Math.round(1000 * rate * volume * (period % 2 ? before : 1)) / 1000,
    );
    return {
      Concepto,
      Origen: distributor['KX_fld_id__c'],
      distribuidor: distributor['Name'],
      dimension: '1',
      mesCierre: `${month} ${closed.getFullYear()}`,
      ...{ mesCerrado, mesAA, ytd, ytdAA, tam },
    };
  });
}
