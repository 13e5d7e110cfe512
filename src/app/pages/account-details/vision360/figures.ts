import type { DateUtilsService } from '../../../services/utils/date-utils.service';
import { decimalAdjust2 } from '../../../services/utils/numbers';

/** Some numbers come as text. */
export type Amount = number | string | null;

/** Below a title with the field that completes it: volumes in litres, each with its difference. */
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

const brands = [
  ['MES', 'marcasMesActual', 'diferenciaMarcasMesActualYAnterior'],
  ['AÑO', 'marcasAnioActual', 'diferenciaMarcasAnioActualYAnterior'],
] as const;

type Box = (typeof boxes)[number];
type Field =
  | Box['total'][number]
  | Box['formats'][number][1 | 2]
  | (typeof brands)[number][1 | 2]
  | 'numeroPorcentaje'
  | 'numeroPorcentajeAnterior'
  | 'porcentajeActivadas';

/** What the org knows of a point of sale. It may lack some of it. */
export type Figures = Partial<Record<Field, Amount> & Record<Box['period'], number>>;

/** What is not known is "–". */
export const withUnit = (figure: string, unit: string) => (figure ? figure + unit : '–');

/** All figures as they are written, and nothing for what is not known. */
export function writeFigures(figures: Figures, dates: DateUtilsService) {
  const write = (value?: Amount) => decimalAdjust2(value ?? undefined);
  const { mes, anio, anioAnterior } = figures;
  const periods = { mes: mes && dates.getMonthName(mes - 1).toUpperCase(), anio, anioAnterior };
  const { numeroPorcentaje, numeroPorcentajeAnterior, porcentajeActivadas } = figures;
  const change = Number(numeroPorcentaje ?? NaN) - Number(numeroPorcentajeAnterior ?? NaN);
  return {
    volumes: boxes.map(({ title, period, total: [litres, difference], formats }) => ({
      title: periods[period] ? `${title} (${periods[period]})` : title,
      litres: write(figures[litres]),
      difference: write(figures[difference]),
      formats: formats.map(([name, litres, difference]) => ({
        name,
        litres: write(figures[litres]),
        difference: write(figures[difference]),
      })),
    })),
    assortment: {
      percent: write(numeroPorcentaje),
      // Without both figures nobody knows whether it has changed.
      difference: write(Number.isNaN(change) ? undefined : change),
    },
    visibility: write(porcentajeActivadas),
    brands: brands.map(([period, count, difference]) => ({
      period,
      count: write(figures[count]),
      difference: write(figures[difference]),
    })),
  };
}
