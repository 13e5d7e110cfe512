import { groupBy } from '../../../../services/utils/lists';
import { decimalAdjust0, decimalAdjust1, decimalAdjust2 } from '../../../../services/utils/numbers';

/**
 * Volumes of a product that a point of sale has bought, either in a month and in the year to date, or in the
 * last twelve months.
 */
export interface ProductVolume extends Partial<Record<Figure, number | null>> {
  codMat: string;
  descr: string;
  marcaMarketing: string;
  tipoEnvase: string;
}

export interface VolumeAnswer {
  listaWrappers: ProductVolume[];
  listaWrappersTAM: ProductVolume[];
}

/** Number of decimals with which each figure of a month is shown. */
const monthDecimals = { uds: 2, volLMonth: 0, dto: 1, eurLGastoCom: 2, volLMonthAa: 0, varLTS: 1 };
/** Number of decimals with which each figure of the year to date is shown. */
const yearDecimals = {
  acUds: 2,
  volLAno: 0,
  dtoAc: 1,
  eurLGastoComAc: 2,
  volLAnoAa: 0,
  varLTSAc: 1,
};
const decimals = { ...monthDecimals, ...yearDecimals };

type Figure = keyof typeof decimals;

/** Figures in percent. They have no totals, because percentages can't be added up. */
const percentages: Figure[] = ['dto', 'varLTS', 'dtoAc', 'varLTSAc'];
const formats = [decimalAdjust0, decimalAdjust1, decimalAdjust2];

/** Columns with a common title. */
interface Block {
  /** Key of the title in the translations, below `volumenes.volumenPdv`. */
  name: 'ultMesCer' | 'acuAnoYtd' | 'tam';
  figures: Figure[];
}

const yearToDate: Block = { name: 'acuAnoYtd', figures: Object.keys(yearDecimals) as Figure[] };
const lastMonth: Block = { name: 'ultMesCer', figures: Object.keys(monthDecimals) as Figure[] };
const twelveMonths: Block = { name: 'tam', figures: ['uds', 'volLMonth', 'dto', 'eurLGastoCom'] };

export const volumeViews = {
  month: [lastMonth, yearToDate],
  twelveMonths: [yearToDate, twelveMonths],
};

/** Formatted figure. In rows with totals, percentages are empty. */
interface Cell {
  text: string;
  unit: string;
}

interface VolumeTable {
  packs: { name: string; rows: { product: ProductVolume; cells: Cell[] }[]; totals: Cell[] }[];
  totals: Cell[];
}

/** Returns the table of a view. Its products are grouped by pack, in the order of the response. */
export function volumeTable(
  { listaWrappers, listaWrappersTAM }: VolumeAnswer,
  view: keyof typeof volumeViews,
): VolumeTable {
  const columns = volumeViews[view].flatMap(({ figures }) => figures);
  const isMonth = view === 'month';
  const products = groupBy(isMonth ? listaWrappers : listaWrappersTAM, 'tipoEnvase');
  const packs = [...groupBy(listaWrappers, 'tipoEnvase').keys()].map((name) => ({
    name,
    rows: (products.get(name) ?? []).map((product) => {
      const yearVolumes = isMonth
        ? product
        : listaWrappers.find(({ codMat }) => codMat && codMat === product.codMat);
      return {
        product,
        values: columns.map(
          (figure) => Number((figure in yearDecimals ? yearVolumes : product)?.[figure]) || 0,
        ),
      };
    }),
  }));

  const formatCell = (figure: Figure, value: number): Cell => ({
    text: formats[decimals[figure]](value),
    unit: percentages.includes(figure) ? '%' : '',
  });
  const sumRows = (rows: { values: number[] }[]) =>
    columns.map((figure, index) => {
      const sum = rows.reduce((subtotal, { values }) => subtotal + values[index], 0);
      const cell = formatCell(figure, sum);
      return percentages.includes(figure) ? { ...cell, text: '', unit: '' } : cell;
    });
  return {
    packs: packs.map(({ name, rows }) => ({
      name,
      rows: rows.map(({ product, values }) => ({
        product,
        cells: values.map((value, index) => formatCell(columns[index], value)),
      })),
      totals: sumRows(rows),
    })),
    totals: sumRows(packs.flatMap(({ rows }) => rows)),
  };
}
