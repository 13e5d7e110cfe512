import type { ChartSeries } from '../../../components/basics/chart/chart-values';
import type { Amount } from './figures';

/** Litres by month, from "1" to "12". Months without sales can be missing. */
type Months = Record<string, Amount>;
interface Years {
  anioActual?: Months | null;
  anioAnterior?: Months | null;
}

/**
 * Fields of the response with the monthly volumes: of all pack formats together, and of kegs (BA), returnable
 * bottles (BH) and non-returnable packs (NR).
 */
const fields = {
  total: 'volumenesPorAnioYMes',
  BA: 'volumenesPorAnioYMesBarril',
  BH: 'volumenesPorAnioYMesBH',
  NR: 'volumenesPorAnioYMesOtrasBotellas',
} as const;

type Format = Exclude<keyof typeof fields, 'total'>;
export const formats: Format[] = ['BA', 'BH', 'NR'];

/** Org's response with the monthly volumes. `mes` is the latest month whose volumes are final. */
export type MonthVolumes = { mes?: number } & Partial<
  Record<(typeof fields)[keyof typeof fields], Years | null>
>;

/** Returns the two lines of the chart: the monthly volumes of this year and of last year. */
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

/**
 * Returns the litres of each month from January on. A missing month counts as 0, but future months are left
 * out.
 */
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

/** Returns the highest monthly volume in the lines of a chart. */
export const highestValue = (series: ChartSeries[]) =>
  Math.max(0, ...series.flatMap(({ values }) => values.map(Number)));
