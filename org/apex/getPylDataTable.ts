import type { Org } from '../org';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';
import {
  closedMonth,
  litres,
  pricePerLitre,
  salesOf,
  splitAmongDistributors,
  suppliersOf,
} from './sales';

/**
 * Rows of the profit and loss table, each with its amount in euros per hectolitre. The row "Volumen" shows
 * the number of hectolitres itself, so it has the value 1.
 */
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
/**
 * Rows of the profit and loss table for the first distributor of a point of sale. The other distributors
 * don't have the row "Eventos BTL".
 */
const firstDistributorConcepts = { ...concepts, 'Eventos BTL': 1.6 };

/**
 * Returns the profit and loss table of a point of sale, with rows for each of its distributors. The table is
 * empty if the point of sale has bought nothing. Rejects points of sale that are marked for removal.
 */
export const getPylDataTable: ApexRoute = ({ org, query }) => {
  const [outlet] = rowsBy(org, 'Account', 'KX_fld_id__c', query.get('idPdv'));
  if (!outlet || outlet['KX_fld_bloqueado__c'])
    return { codigoRespuesta: '404', descripError: 'No hay datos de P&L' };
  const suppliers = suppliersOf(org, outlet['Id']);
  const volumes = volumesOf(org, outlet);
  const shares = volumes.map((volume) => splitAmongDistributors(volume, suppliers));
  const dataRow = suppliers.flatMap((supplier, order) =>
    rowsOf(
      rowOf(org, 'Account', supplier)!,
      order ? concepts : firstDistributorConcepts,
      shares.map((share) => share[order] / 100),
    ),
  );
  return {
    codigoRespuesta: '200',
    descripError: '',
    dataRow: volumes.some((volume) => volume) ? dataRow : [],
  };
};

/**
 * Returns the litres that a point of sale has bought in each period of the table: in the latest closed month,
 * in the same month a year earlier, in this year, in the same part of last year, and in the last twelve
 * months.
 */
function volumesOf(org: Org, outlet: Row): number[] {
  const [currentYear = [], previousYear = []] = salesOf(org, outlet);
  const closedIndex = closedMonth().getMonth();
  return [
    currentYear.slice(closedIndex),
    previousYear.slice(closedIndex, closedIndex + 1),
    currentYear,
    previousYear.slice(0, closedIndex + 1),
    [...previousYear.slice(closedIndex + 1), ...currentYear],
  ].map((months) => litres(months));
}

/**
 * Returns the rows of the profit and loss table for one distributor. `hectolitres` has the distributor's
 * sales in each period of the table, such as this year.
 */
function rowsOf(distributor: Row, rates: Record<string, number>, hectolitres: number[]) {
  const closedDate = closedMonth();
  const month = closedDate.toLocaleDateString('es', { month: 'long' });
  return Object.entries(rates).map(([Concepto, rate], index) => {
    /** Last year's amount per hectolitre, divided by this year's amount. Differs from row to row. */
    const lastYearFactor = index ? 0.94 + (index % 5) * 0.02 : 1;
    const [mesCerrado, mesAA, ytd, ytdAA, tam] = hectolitres.map(
      (volume, period) => Math.round(100 * rate * volume * (period % 2 ? lastYearFactor : 1)) / 100,
    );
    return {
      Concepto,
      Origen: distributor['KX_fld_id__c'],
      distribuidor: distributor['Name'],
      dimension: '1',
      mesCierre: `${month} ${closedDate.getFullYear()}`,
      ...{ mesCerrado, mesAA, ytd, ytdAA, tam },
    };
  });
}
