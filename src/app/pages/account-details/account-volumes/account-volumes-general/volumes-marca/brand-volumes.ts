import { groupBy } from '../../../../../services/utils/lists';
import { fixNumber, getTotalSum } from '../../../../../services/utils/numbers';

/** Litres of a product in a month and in the year to date, compared with the previous year. */
export interface BrandVolume extends Partial<Record<Figure, number | null>> {
  marcaMarketing: string;
  tipoEnvase: string;
  descr: string;
}

type Figure = keyof typeof columns;

const columns = {
  volLMonth: 'Vol L. Mes',
  volLMonthAa: 'Vol L. Mes Año Anterior',
  difMes: 'Dif Mes (Dif Mes)',
  porVarMes: '% Var Mes',
  volLAno: 'Vol. L. Año Acum',
  volLAnoAa: 'Vol. L. Año Acum Anterior',
  difAcumulado: 'Dif Acum',
  porVarAc: '% Var Acum',
};
const figures = Object.keys(columns) as Figure[];
/** Figures in percent. They have no totals, because percentages can't be added up. */
const percentages: Figure[] = ['porVarMes', 'porVarAc'];

export const headings = Object.values(columns);

/** Groups the products by brand, in the order of the response. Totals are the sums of unrounded figures. */
export const volumesByBrand = (volumes: BrandVolume[]) =>
  [...groupBy(volumes, 'marcaMarketing')].map(([name, products]) => ({
    name,
    products: products.map((product) => ({
      ...product,
      cells: figures.map((figure) => (product[figure] ? fixNumber(product[figure]) : '')),
    })),
    totals: figures.map((figure) =>
      percentages.includes(figure) ? '' : fixNumber(getTotalSum(products, figure)),
    ),
  }));
