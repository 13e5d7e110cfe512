import { litresOf } from '../data/programme';
import type { Org } from '../org';
import type { Row } from '../records';
import { salesOf, split } from './sales';

/** What a point of sale has bought of one product. */
export interface ProductSales {
  product: Row;
  litresPerUnit: number;
  /** Litres month by month: 0 is the month that was closed last, 12 the same one a year before. */
  months: number[];
}

/** Packs of each format in which sales are counted. */
const packs = [['Barril'], ['Botella Hosteleria'], ['Latas', 'Otras Botellas']];

/** The sales of an account, product by product. They add up to those of its formats. */
export function productSalesOf(org: Org, account: Row): ProductSales[] {
  const months = salesOf(account).flatMap((year = []) => [...year].reverse());
  const code = Number(account['KX_fld_id__c']);
  return packs.flatMap((ofFormat, format) => {
    const products = org.records
      .rows(org.records.typeOrRefuse('Product2'))
      .filter(
        ({ KX_fld_jmEnvase__c }, at) =>
          ofFormat.includes(KX_fld_jmEnvase__c as string) && (at + code) % 3 < 2,
      );
    const shares = months.map((month) =>
      split(
        month[format],
        products.map((_, at) => 1 + ((code + at * 5) % 7)),
      ),
    );
    return products
      .map((product, at) => ({
        product,
        litresPerUnit: litresOf(
          product['KX_fld_jmEnvase__c'] as string,
          product['KX_fld_jmCapacidad__c'] as string,
        ),
        months: shares.map((month) => month[at] / 10),
      }))
      .filter(({ months }) => months.some((litres) => litres));
  });
}

/** So many months, from the newest on. */
export const litresIn = ({ months }: ProductSales, from: number, count: number) =>
  sumOf(months.slice(from, from + count));

/** Counted in tenths of a litre, so that it is exact. */
export const sumOf = (litres: number[]) =>
  litres.reduce((sum, one) => sum + Math.round(10 * one), 0) / 10;
