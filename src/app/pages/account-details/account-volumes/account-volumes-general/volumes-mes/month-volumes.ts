import { fixNumber, getTotalSum } from '../../../../../services/utils/numbers';

/** Litres of a month, compared with the same month of the previous year. */
export interface MonthVolume extends Partial<Record<Figure, number | null>> {
  /** Number of the month. January is 1. */
  mes: number | string;
}

type Figure = (typeof figures)[number];
const figures = ['volLMonth', 'volLMonthAa', 'difPorLTyVsLy', 'porVarAc'] as const;

export const monthCells = (month: MonthVolume) => figures.map((figure) => fixNumber(month[figure]));

/** Returns the totals and their change in percent. The org only sends the change of each single month. */
export function monthTotals(months: MonthVolume[]): string[] {
  const [current, previous, difference] = figures.map((figure) => getTotalSum(months, figure));
  const isNew = current && !previous;
  return [
    ...[current, previous, difference].map(fixNumber),
    isNew ? '–' : fixNumber(100 * (current / previous - 1)),
  ];
}
