import type { Row, Value } from '../records';
import { isOutlet, rowsBy, type Held } from './rows';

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
  // A terrace.
  4: { buysIn: (month) => month > 2 && month < 10 },
  // A new customer.
  6: { buysIn: (month, yearsAgo, lastClosed) => !yearsAgo && month === lastClosed },
  8: { formats: [1, 0, 0] },
  9: { buysIn: () => false },
};

const season = [6, 6, 7, 8, 9, 11, 13, 12, 10, 8, 6, 8];

/** The month that was closed last. In January it lies in the year before. */
export function closedMonth(): Date {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth() - 1);
}

/** Litres that a point of sale takes when it buys all year round: from 1,500 to 20,000. */
export const usualYear = ({ KX_fld_id__c }: Row) =>
  1500 + ((45000 + 7919 * (Number(KX_fld_id__c) % 500001)) % 185000) / 10;

/**
 * Month by month what a point of sale has bought in the current year and the two before. Of one customer in
 * fifty only the current year is known, and of distributors nothing.
 */
export function salesOf(org: Held, account: Row): MonthSales[][] {
  if (!isOutlet(org, account)) return [];
  const code = Number(account['KX_fld_id__c']);
  const lastClosed = closedMonth().getMonth();
  const { formats = [11 + (code % 7), 5 + (code % 4), 2 + (code % 3)], buysIn = () => true } =
    habits[code % 10] ?? {};
  return (code % 50 === 40 ? [0] : [0, 1, 2]).map((yearsAgo) => {
    const growth = ((code % 5) - 2) * 0.06 * yearsAgo;
    const weights = season.map(
      (weight, month) => weight * (30 + ((code * (month + 3) * (yearsAgo + 5)) % 13)),
    );
    return split(10 * usualYear(account) * (1 - growth), weights)
      .slice(0, yearsAgo ? 12 : lastClosed + 1)
      .map((amount, month) => {
        const [kegs, ...bottles] = formats;
        return split(buysIn(month, yearsAgo, lastClosed) ? amount : 0, [
          kegs + (month % 3),
          ...bottles,
        ]) as MonthSales;
      });
  });
}

/** The distributors of a point of sale. */
export const suppliersOf = (org: Held, outlet: Value) =>
  rowsBy(org, 'KX_obj_relPdvDis__c', 'KX_fld_pdv__c', outlet).map(
    ({ KX_fld_distribuidor__c }) => KX_fld_distribuidor__c,
  );

/** How many of the litres each of them has sold. The first sells most. */
export const shareOut = (litres: number, suppliers: Value[]) =>
  split(
    10 * litres,
    suppliers.map((_, order) => 1 / (order + 1)),
  ).map((part) => part / 10);

/** In euros, before discounts. */
export const pricePerLitre = 2.4;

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
