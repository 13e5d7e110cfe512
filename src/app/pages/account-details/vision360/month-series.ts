import type { ChartSeries } from '../../../components/basics/chart/chart-values';
import type { Amount } from './figures';

/** Litres by month, from "1" to "12". Months without sales can be missing. */
type Months = Record<string, Amount>;
interface Years {
  anioActual?: Months | null;
  anioAnterior?: Months | null;
}

/** Fields of the response with the volumes of all formats together and of each format. */
const fields = {
  total: 'volumenesPorAnioYMes',
  BA: 'volumenesPorAnioYMesBarril',
  BH: 'volumenesPorAnioYMesBH',
  NR: 'volumenesPorAnioYMesOtrasBotellas',
} as const;

type Format = Exclude<keyof typeof fields, 'total'>;
export const formats: Format[] = ['BA', 'BH', 'NR'];

/** Response with the volumes by month. `mes` is the last closed month. */
export type MonthVolumes = { mes?: number } & Partial<
  Record<(typeof fields)[keyof typeof fields], Years | null>
>;

/** Returns the chart lines of this year and last year. */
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

/** Returns the litres of each month. A missing month counts as 0, unless it is still to come. */
function valuesOf(months: Months | null | undefined, closedMonthCount = 12): number[] {
  if (!months) return [];
  const monthVolumes = Object.entries(months)
    .map(([month, litres]) => ({ month: parseInt(month, 10), litres: Number(litres) || 0 }))
    .filter(({ month }) => month >= 1 && month <= 12);
  const values = Array<number>(
    Math.max(closedMonthCount, ...monthVolumes.map(({ month }) => month)),
  ).fill(0);
  for (const { month, litres } of monthVolumes) values[month - 1] = litres;
  return values;
}

/** Returns the highest value of all lines. */
export const highestValue = (series: ChartSeries[]) =>
  Math.max(0, ...series.flatMap(({ values }) => values.map(Number)));
