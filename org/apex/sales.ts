import type { Row, Value } from '../records';
import { isOutlet, rowsBy, type HasRecords } from './rows';

/**
 * Sales of one month by pack format: kegs, bottles for bars and restaurants (BH), and other packs. Amounts
 * are whole litres, so that they still add up after the application has rounded them.
 */
export type MonthSales = [kegs: number, BH: number, others: number];

interface Habit {
  /** How the customer's purchases are divided among the pack formats. Only the proportions matter. */
  formats?: MonthSales;
  /**
   * Whether the customer buys anything in a month. January is month 0, and `yearsAgo` is 0 for the current
   * year.
   */
  buysIn?: (month: number, yearsAgo: number, lastClosed: number) => boolean;
}

/**
 * Unusual buying habits. The key is the remainder of the customer code divided by 50, so one customer in fifty has each
 * of them. All others buy all pack formats, all year round.
 */
const habits: Record<number, Habit> = {
  // A bar with a terrace only buys from April to October.
  4: { buysIn: (month) => month > 2 && month < 10 },
  // A new customer has only bought in the latest closed month.
  6: { buysIn: (month, yearsAgo, lastClosed) => !yearsAgo && month === lastClosed },
  8: { formats: [1, 0, 0] },
  9: { buysIn: () => false },
};

const season = [6, 6, 7, 8, 9, 11, 13, 12, 10, 8, 6, 8];

/**
 * Returns the first day of the latest closed month, which is the previous month. In January, this is 1
 * December of last year.
 */
export function closedMonth(): Date {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth() - 1);
}

/**
 * Returns how many litres a point of sale usually buys in a year: between 1,500 and 20,000, depending on its
 * customer code.
 */
export const usualYearlyLitres = ({ KX_fld_id__c }: Row) =>
  1500 + ((45000 + 7919 * (Number(KX_fld_id__c) % 500001)) % 185000) / 10;

/**
 * Returns the monthly sales to an account, grouped by year: the current year first, then the two previous
 * ones. One customer in fifty has sales only in the current year. Distributors have none.
 */
export function salesOf(org: HasRecords, account: Row): MonthSales[][] {
  if (!isOutlet(org, account)) return [];
  const code = Number(account['KX_fld_id__c']);
  const lastClosed = closedMonth().getMonth();
  const { formats = [11 + (code % 7), 5 + (code % 4), 2 + (code % 3)], buysIn = () => true } =
    habits[code % 50] ?? {};
  return (code % 50 === 40 ? [0] : [0, 1, 2]).map((yearsAgo) => {
    const growth = ((code % 5) - 2) * 0.06 * yearsAgo;
    const weights = season.map(
      (weight, month) => weight * (30 + ((code * (month + 3) * (yearsAgo + 5)) % 13)),
    );
    return split(usualYearlyLitres(account) * (1 - growth), weights)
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

/** Returns the IDs of the distributors that serve a point of sale. */
export const suppliersOf = (org: HasRecords, outlet: Value) =>
  rowsBy(org, 'KX_obj_relPdvDis__c', 'KX_fld_pdv__c', outlet).map(
    ({ KX_fld_distribuidor__c }) => KX_fld_distribuidor__c,
  );

/**
 * Splits the litres that a point of sale has bought among its distributors. The first distributor has the
 * largest share.
 */
export const splitAmongDistributors = (litres: number, suppliers: Value[]) =>
  split(
    litres,
    suppliers.map((_, order) => 1 / (order + 1)),
  );

/** Price of one litre in euros, before discounts. The same for all products. */
export const pricePerLitre = 2.4;

/** Splits an amount into whole numbers that are proportional to the weights and add up to the amount. */
export function split(amount: number, weights: number[]): number[] {
  const sum = sumOf(weights) || 1;
  let [weightSoFar, amountSoFar] = [0, 0];
  return weights.map((weight) => {
    weightSoFar += weight;
    const part = Math.round((amount * weightSoFar) / sum) - amountSoFar;
    amountSoFar += part;
    return part;
  });
}

/** Returns the litres sold in the given months, in one pack format or in all of them. */
export function litres(months: MonthSales[], format?: number): number {
  return sumOf(months.map((month) => (format === undefined ? sumOf(month) : month[format])));
}

export const sumOf = (amounts: number[]) => amounts.reduce((sum, amount) => sum + amount, 0);
