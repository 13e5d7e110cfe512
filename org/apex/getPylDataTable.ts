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

/** Lines of the profit and loss table, in euros per hectolitre. "Volumen" is the volume itself. */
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
/** Profit and loss lines of a point of sale's first distributor, the only one that pays for events. */
const firstDistributorConcepts = { ...concepts, 'Eventos BTL': 1.6 };

/**
 * Returns the profit and loss table of a point of sale, with lines for each of its distributors. Rejects
 * points of sale that are marked for removal. The table is empty if nothing was bought.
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
 * Returns the litres of the closed month and of the year to date, each followed by the same period of the
 * previous year, and the litres of the last twelve months.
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

/** Returns the profit and loss lines of a distributor. `hectolitres` are its sales in each period. */
function rowsOf(distributor: Row, rates: Record<string, number>, hectolitres: number[]) {
  const closedDate = closedMonth();
  const month = closedDate.toLocaleDateString('es', { month: 'long' });
  return Object.entries(rates).map(([Concepto, rate], index) => {
    /** Factor for last year's prices. Most were lower than today, but not by the same share. */
    const lastYearFactor = index ? 0.94 + (index % 5) * 0.02 : 1;
    const [mesCerrado, mesAA, ytd, ytdAA, tam] = hectolitres.map(
      (volume, period) =>
        Math.round(1000 * rate * volume * (period % 2 ? lastYearFactor : 1)) / 1000,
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
