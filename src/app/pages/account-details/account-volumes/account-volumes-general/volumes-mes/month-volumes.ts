import { fixNumber, getTotalSum } from '../../../../../services/utils/numbers';

/** Litres of a month, against the same month of the year before. */
export interface MonthVolume extends Partial<Record<Figure, number | null>> {
  /** From 1 on. */
  mes: number | string;
}

type Figure = (typeof figures)[number];
const figures = ['volLMonth', 'volLMonthAa', 'difPorLTyVsLy', 'porVarAc'] as const;

export const monthCells = (month: MonthVolume) => figures.map((figure) => fixNumber(month[figure]));

/** Sums, and how they have changed: the org gives that of each month only. */
export function monthTotals(months: MonthVolume[]): string[] {
  const [now, before, difference] = figures.map((figure) => getTotalSum(months, figure));
  const isNew = now && !before;
  return [
    ...[now, before, difference].map(fixNumber),
    isNew ? '–' : fixNumber(100 * (now / before - 1)),
  ];
}
