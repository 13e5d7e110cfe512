import { litresOf } from '../data/programme';
import type { Row } from '../records';
import { rowOf, rowsBy, type HasRecords } from './rows';
import { closedMonth, salesOf, splitAmongDistributors, split, suppliersOf } from './sales';

/** Sales of one product to a point of sale. */
export interface ProductSales {
  product: Row;
  /** Undefined if the size of the product is unknown. */
  litresPerUnit?: number;
  /** Litres by month, newest first: index 0 is the last closed month, 12 the same month a year earlier. */
  months: number[];
}

/** Kinds of packs that count as kegs, as bottles for bars and restaurants, and as other bottles. */
const packs = [['Barril'], ['Botella Hosteleria'], ['Latas', 'Otras Botellas']];

/** Returns the sales of an account by product in the last `count` months. Their sum equals `salesOf`. */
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
        months: shares.map((month) => month[index] / 10),
      }))
      .filter(({ months }) => months.some((litres) => litres));
  });
}

/**
 * Whether a point of sale buys a product in a month. Some buy few products, others most of them, and the
 * selection changes from time to time.
 */
const isBought = (code: number, index: number, monthsAgo: number) =>
  (code * 7 + index * 11 + 5 * Math.floor((monthsAgo + ((code + index) % 12)) / 16)) % 20 <
  1 + ((code * 13) % 11);

/**
 * Returns the IDs of products whose policy line has an approval date. A point of sale always buys them, even
 * after the policy has ended.
 */
const agreedProducts = (org: HasRecords, { Id }: Row) =>
  new Set(
    rowsBy(org, 'Lum_obj_politicacomercial__c', 'Lum_fld_pdv__c', Id)
      .filter(({ Lum_fld_fechaAprobacion__c }) => Lum_fld_fechaAprobacion__c)
      .map(({ Lum_fld_productoKX__c }) => Lum_fld_productoKX__c),
  );

/** Returns the litres of its product that the distributor of a policy line has sold in the given months. */
export function litresOfLine(org: HasRecords, line: Row, from: number, count: number): number {
  const outlet = rowOf(org, 'Account', line['Lum_fld_pdv__c'])!;
  const sale = productSalesOf(org, outlet).find(
    ({ product }) => product['Id'] === line['Lum_fld_productoKX__c'],
  );
  const suppliers = suppliersOf(org, outlet['Id']);
  const shares = sale ? splitAmongDistributors(litresIn(sale, from, count), suppliers) : [];
  return shares[suppliers.indexOf(line['Lum_fld_distribuidor__c'])] ?? 0;
}

/** Returns the litres sold in `count` months back from month `from`. Month 0 is the last closed one. */
export const litresIn = ({ months }: ProductSales, from: number, count: number) =>
  sumOf(months.slice(from, from + count));

/** Adds litres up in tenths, because sums of decimals are inexact. */
export const sumOf = (litres: number[]) =>
  litres.reduce((sum, amount) => sum + Math.round(10 * amount), 0) / 10;

/** Returns how many months of the current year are closed. In January, returns 12 for the previous year. */
export const closedMonthCount = () => closedMonth().getMonth() + 1;
