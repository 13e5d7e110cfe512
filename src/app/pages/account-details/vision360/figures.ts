import type { DateUtilsService } from '../../../services/utils/date-utils.service';
import { decimalAdjust2 } from '../../../services/utils/numbers';

/** Number in the response of the org, which sends some numbers as text. */
export type Amount = number | string | null;

/**
 * Boxes with volumes in litres. `period` is the field with the month or year in the title. Each volume has
 * two fields: the volume itself, and its difference to the previous year.
 */
const boxes = [
  {
    title: 'MES CERRADO',
    period: 'mes',
    total: ['acumuladoMesTotal', 'diferenciaAcumuladoMes'],
    formats: [
      ['BA', 'acumuladoMesBarril', 'diferenciaMesActualYAnteriorBarril'],
      ['BH', 'acumuladoMesBH', 'diferenciaMesActualYAnteriorBH'],
      ['NR', 'acumuladoMesOtrasBotellas', 'diferenciaMesActualYAnteriorOtrasBotellas'],
    ],
  },
  {
    title: 'ACUM AÑO',
    period: 'anio',
    total: ['acumuladoAnioTotal', 'diferenciaAcumuladoAnio'],
    formats: [
      ['BA', 'acumuladoAnioBarril', 'diferenciaBarrilAnioActualYAnterior'],
      ['BH', 'acumuladoAnioBH', 'diferenciaBHAnioActualYAnterior'],
      ['NR', 'acumuladoAnioOtrasBotellas', 'diferenciaOtrasBotellasAnioActualYAnterior'],
    ],
  },
  {
    title: 'ACUM AA.',
    period: 'anioAnterior',
    total: ['acumuladoAnioAnteriorTotal', 'diferenciaTotalAAA'],
    formats: [
      ['BA', 'acumuladoAnioAnteriorBarril', 'diferenciaBarrilAAA'],
      ['BH', 'acumuladoAnioAnteriorBH', 'diferenciaBHAAA'],
      ['NR', 'acumuladoAnioAnteriorOtrasBotellas', 'diferenciaOtrasBotellasAAA'],
    ],
  },
] as const;

const brandFields = [
  ['MES', 'marcasMesActual', 'diferenciaMarcasMesActualYAnterior'],
  ['AÑO', 'marcasAnioActual', 'diferenciaMarcasAnioActualYAnterior'],
] as const;

type Box = (typeof boxes)[number];
type Field =
  | Box['total'][number]
  | Box['formats'][number][1 | 2]
  | (typeof brandFields)[number][1 | 2]
  | 'numeroPorcentaje'
  | 'numeroPorcentajeAnterior'
  | 'porcentajeActivadas';

/** Org's response with the figures of a point of sale. Any figure can be missing. */
export type Figures = Partial<Record<Field, Amount> & Record<Box['period'], number>>;

/** Adds a unit such as "%" to a formatted figure. If the figure is unknown, returns "–". */
export const withUnit = (figure: string, unit: string) => (figure ? figure + unit : '–');

/** Formats all figures of the account overview. Unknown figures become empty texts. */
export function formatFigures(figures: Figures, dates: DateUtilsService) {
  const formatAmount = (value?: Amount) => decimalAdjust2(value ?? undefined);
  const { mes, anio, anioAnterior } = figures;
  const periods = { mes: mes && dates.getMonthName(mes - 1).toUpperCase(), anio, anioAnterior };
  const { numeroPorcentaje, numeroPorcentajeAnterior, porcentajeActivadas } = figures;
  const complianceChange =
    Number(numeroPorcentaje ?? NaN) - Number(numeroPorcentajeAnterior ?? NaN);
  return {
    volumes: boxes.map(({ title, period, total: [litres, difference], formats }) => ({
      title: periods[period] ? `${title} (${periods[period]})` : title,
      litres: formatAmount(figures[litres]),
      difference: formatAmount(figures[difference]),
      formats: formats.map(([name, litres, difference]) => ({
        name,
        litres: formatAmount(figures[litres]),
        difference: formatAmount(figures[difference]),
      })),
    })),
    assortment: {
      percent: formatAmount(numeroPorcentaje),
      // The change of the percentage is unknown if the current or the previous percentage is missing.
      difference: formatAmount(Number.isNaN(complianceChange) ? undefined : complianceChange),
    },
    visibility: formatAmount(porcentajeActivadas),
    brands: brandFields.map(([period, count, difference]) => ({
      period,
      count: formatAmount(figures[count]),
      difference: formatAmount(figures[difference]),
    })),
  };
}
