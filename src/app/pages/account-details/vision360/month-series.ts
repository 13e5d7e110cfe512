import type { ChartSeries } from '../../../components/basics/chart/chart-values';
import type { Amount } from './figures';

/** Litres by month, from "1" on. A month without sales may be missing. */
type Months = Record<string, Amount>;
interface Years {
  anioActual?: Months | null;
  anioAnterior?: Months | null;
}

/** The fields of all formats, and of each. */
const fields = {
  total: 'volumenesPorAnioYMes',
  BA: 'volumenesPorAnioYMesBarril',
  BH: 'volumenesPorAnioYMesBH',
  NR: 'volumenesPorAnioYMesOtrasBotellas',
} as const;

type Format = Exclude<keyof typeof fields, 'total'>;
export const formats: Format[] = ['BA', 'BH', 'NR'];

/** `mes` is the month that was closed last. */
export type MonthVolumes = { mes?: number } & Partial<
  Record<(typeof fields)[keyof typeof fields], Years | null>
>;

/** This year's line and last year's. */
export function monthSeries(
  { mes, ...volumes }: MonthVolumes,
  format: keyof typeof fields,
): ChartSeries[] {
  const { anioActual, anioAnterior } = volumes[fields[format]] ?? {};
  return [
    { name: 'Vol. Año Actual', color: 'green', values: valuesOf(anioActual, mes) },
    { name: 'Vol. Año Anterior', color: 'red', values: valuesOf(anioAnterior) },
  ];
}

/** Nothing was sold in a month that is missing, unless it is still to come. */
function valuesOf(months: Months | null | undefined, closed = 12): number[] {
  if (!months) return [];
  const known = Object.entries(months)
    .map(([month, litres]) => ({ month: parseInt(month, 10), litres: Number(litres) || 0 }))
    .filter(({ month }) => month >= 1 && month <= 12);
  const values = Array<number>(Math.max(closed, ...known.map(({ month }) => month))).fill(0);
  for (const { month, litres } of known) values[month - 1] = litres;
  return values;
}

/** The highest value of all lines. */
export const highest = (series: ChartSeries[]) =>
  Math.max(0, ...series.flatMap(({ values }) => values.map(Number)));
