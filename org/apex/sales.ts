import type { Row } from '../records';

/** What is sold in a month: kegs, BH and other bottles. In tenths of a litre, so that sums are exact. */
export type MonthSales = [kegs: number, BH: number, others: number];

interface Habit {
  /** Parts of the formats. */
  formats?: MonthSales;
  /** Months from 0 on; `yearsAgo` is 0 for the current year. */
  buysIn?: (month: number, yearsAgo: number, lastClosed: number) => boolean;
}

/** By the last digit of the customer code. All others buy everything all year round. */
const habits: Record<number, Habit> = {
  3: { formats: [1, 0, 0] },
  // A terrace.
  5: { buysIn: (month) => month > 2 && month < 10 },
  // A new customer.
  7: { buysIn: (month, yearsAgo, lastClosed) => !yearsAgo && month === lastClosed },
  9: { buysIn: () => false },
};

const season = [6, 6, 7, 8, 9, 11, 13, 12, 10, 8, 6, 8];

/** The month that was closed last. In January it lies in the year before. */
export function closedMonth(): Date {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth() - 1);
}

/**
 * Month by month what a point of sale has bought in the current year and the two before. Of one customer in
 * fifty only the current year is known, and of distributors nothing.
 */
export function salesOf(account: Row): (MonthSales[] | undefined)[] {
  if (account['VELMO_fld_CumplimientoPorcentaje__c'] === undefined) return [];
  const code = Number(account['KX_fld_id__c']);
  const lastClosed = closedMonth().getMonth();
  const { formats = [11 + (code % 7), 5 + (code % 4), 2 + (code % 3)], buysIn = () => true } =
    habits[code % 10] ?? {};
  return (code % 50 === 48 ? [0] : [0, 1, 2]).map((yearsAgo) => {
    const growth = ((code % 5) - 2) * 0.06 * yearsAgo;
    const weights = season.map((weight, month) =>
      buysIn(month, yearsAgo, lastClosed)
        ? weight * (30 + ((code * (month + 3) * (yearsAgo + 5)) % 13))
        : 0,
    );
    return split(((code * 7919) % 240000) * (1 - growth), weights)
      .slice(0, yearsAgo ? 12 : lastClosed + 1)
      .map((amount, month) => {
        const [kegs, ...bottles] = formats;
        return split(amount, [kegs + (month % 3), ...bottles]) as MonthSales;
      });
  });
}

/** Whole parts that add up to the amount. */
export function split(amount: number, weights: number[]): number[] {
  const sum = weights.reduce((total, weight) => total + weight, 0) || 1;
  let [weighed, given] = [0, 0];
  return weights.map((weight) => {
    weighed += weight;
    const part = Math.round((amount * weighed) / sum) - given;
    given += part;
    return part;
  });
}

/** In litres, of all formats or of one. */
export function litres(months: MonthSales[], format?: number): number {
  const amounts = months.map((month) =>
    format === undefined ? month[0] + month[1] + month[2] : month[format],
  );
  return amounts.reduce((total, amount) => total + amount, 0) / 10;
}
