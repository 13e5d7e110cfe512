import { litresOf } from '../data/programme';
import type { Row } from '../records';
import { rowOf, rowsBy, type HasRecords } from './rows';
import { closedMonth, salesOf, splitAmongDistributors, split, sumOf, suppliersOf } from './sales';

/** Sales of one product to a point of sale. */
export interface ProductSales {
  product: Row;
  /**
   * Litres in one unit, such as a keg or a box of bottles. Undefined if the size of the product is unknown.
   */
  litresPerUnit?: number;
  /**
   * Litres sold in each month, newest first. Index 0 is the latest closed month, and index 12 is the same
   * month a year earlier.
   */
  months: number[];
}

/** State of policy lines whose discount was rejected. */
const rejectedState = '2';

/**
 * Packs that belong to each pack format of the sales figures: kegs, bottles for bars and restaurants, and all
 * others, such as cans.
 */
const packs = [['Barril'], ['Botella Hosteleria'], ['Latas', 'Otras Botellas']];

/**
 * Returns how much of each product an account has bought in the last `count` months. The sum of all products
 * equals the result of `salesOf`.
 */
export function productSalesOf(org: HasRecords, account: Row, count = 24): ProductSales[] {
  const months = salesOf(org, account)
    .flatMap((year) => year.toReversed())
    .slice(0, count);
  if (!months.length) return [];
  const code = Number(account['KX_fld_id__c']);
  const agreed = agreedProducts(org, account);
  const allProducts = org.records.rows(org.records.typeOrThrow('Product2'));
  return packs.flatMap((formatPacks, format) => {
    const products = allProducts.filter(({ KX_fld_jmEnvase__c }) =>
      formatPacks.includes(KX_fld_jmEnvase__c as string),
    );
    const weights = products.map((_, index) => 1 + ((code + index * 5) % 7));
    const shares = months.map((month, monthsAgo) =>
      split(
        month[format],
        weights.map((weight, index) =>
          index === code % products.length ||
          agreed.has(products[index]['Id']) ||
          isBought(code, index, monthsAgo)
            ? weight
            : 0,
        ),
      ),
    );
    return products
      .map((product, index) => ({
        product,
        litresPerUnit: litresOf(product['KX_fld_jmEnvase__c'], product['KX_fld_jmCapacidad__c']),
        months: shares.map((month) => month[index]),
      }))
      .filter(({ months }) => months.some((litres) => litres));
  });
}

/**
 * Whether a point of sale buys a product in a month. To make the demo data varied, some points of sale buy
 * few products and others buy most of them, and their selection changes from time to time.
 */
const isBought = (code: number, index: number, monthsAgo: number) =>
  (code * 7 + index * 11 + 5 * Math.floor((monthsAgo + ((code + index) % 12)) / 16)) % 20 <
  1 + ((code * 13) % 11);

/**
 * Returns the IDs of the products in a point of sale's policy lines that were approved. In the demo data, the
 * point of sale always buys these products, even after the policy line has become obsolete.
 */
const agreedProducts = (org: HasRecords, { Id }: Row) =>
  new Set(
    rowsBy(org, 'Lum_obj_politicacomercial__c', 'Lum_fld_pdv__c', Id)
      .filter(
        // Rejected policy lines have an approval date too.
        (line) => line['Lum_fld_fechaAprobacion__c'] && line['Lum_fld_estado__c'] !== rejectedState,
      )
      .map(({ Lum_fld_productoKX__c }) => Lum_fld_productoKX__c),
  );

/**
 * Returns how many litres of a policy line's product were sold to the point of sale in the given months, by
 * the distributor of the policy line.
 */
export function litresOfLine(org: HasRecords, line: Row, from: number, count: number): number {
  const outlet = rowOf(org, 'Account', line['Lum_fld_pdv__c'])!;
  const sale = productSalesOf(org, outlet).find(
    ({ product }) => product['Id'] === line['Lum_fld_productoKX__c'],
  );
  const suppliers = suppliersOf(org, outlet['Id']);
  const shares = sale ? splitAmongDistributors(litresIn(sale, from, count), suppliers) : [];
  return shares[suppliers.indexOf(line['Lum_fld_distribuidor__c'])] ?? 0;
}

/**
 * Returns the litres sold in `count` months. The newest of these months is `from`, where 0 is the latest
 * closed month and 1 the month before it.
 */
export const litresIn = ({ months }: ProductSales, from: number, count: number) =>
  sumOf(months.slice(from, from + count));

/**
 * Returns how many months of the current year are closed. In January, no month is closed yet, so the figures
 * are those of the previous year and the result is 12.
 */
export const closedMonthCount = () => closedMonth().getMonth() + 1;
