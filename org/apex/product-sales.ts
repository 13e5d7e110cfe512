import { litresOf } from '../data/programme';
import type { Row } from '../records';
import { rowOf, rowsBy, type Held } from './rows';
import { closedMonth, salesOf, shareOut, split, suppliersOf } from './sales';

/** What a point of sale has bought of one product. */
export interface ProductSales {
  product: Row;
  /** Unknown where the product does not name its size. */
  litresPerUnit?: number;
  /** Litres month by month: 0 is the month that was closed last, 12 the same one a year before. */
  months: number[];
}

/** Packs of each format in which sales are counted. */
const packs = [['Barril'], ['Botella Hosteleria'], ['Latas', 'Otras Botellas']];

/** The sales of an account in so many months, product by product. They add up to those of its formats. */
export function productSalesOf(org: Held, account: Row, count = 24): ProductSales[] {
  const months = salesOf(org, account)
    .flatMap((year) => year.toReversed())
    .slice(0, count);
  if (!months.length) return [];
  const code = Number(account['KX_fld_id__c']);
  const agreed = agreedProducts(org, account);
  const all = org.records.rows(org.records.typeOrRefuse('Product2'));
  return packs.flatMap((ofFormat, format) => {
    const products = all.filter(({ KX_fld_jmEnvase__c }) =>
      ofFormat.includes(KX_fld_jmEnvase__c as string),
    );
    const weights = products.map((_, at) => 1 + ((code + at * 5) % 7));
    const shares = months.map((month, monthsAgo) =>
      split(
        month[format],
        weights.map((weight, at) =>
          at === code % products.length ||
          agreed.has(products[at]['Id']) ||
          isInRange(code, at, monthsAgo)
            ? weight
            : 0,
        ),
      ),
    );
    return products
      .map((product, at) => ({
        product,
        litresPerUnit: litresOf(product['KX_fld_jmEnvase__c'], product['KX_fld_jmCapacidad__c']),
        months: shares.map((month) => month[at] / 10),
      }))
      .filter(({ months }) => months.some((litres) => litres));
  });
}

/** Some buy a few products and others most of them. What they buy beside their first one changes now and then. */
const isInRange = (code: number, at: number, monthsAgo: number) =>
  (code * 7 + at * 11 + 5 * Math.floor((monthsAgo + ((code + at) % 12)) / 16)) % 20 <
  1 + ((code * 13) % 11);

/** What conditions were once agreed for is bought, also when they end. */
const agreedProducts = (org: Held, { Id }: Row) =>
  new Set(
    rowsBy(org, 'Lum_obj_politicacomercial__c', 'Lum_fld_pdv__c', Id)
      .filter(({ Lum_fld_fechaAprobacion__c }) => Lum_fld_fechaAprobacion__c)
      .map(({ Lum_fld_productoKX__c }) => Lum_fld_productoKX__c),
  );

/** What the distributor of a policy line has sold of its product to the point of sale, in so many months. */
export function litresOfLine(org: Held, line: Row, from: number, count: number): number {
  const outlet = rowOf(org, 'Account', line['Lum_fld_pdv__c'])!;
  const sale = productSalesOf(org, outlet).find(
    ({ product }) => product['Id'] === line['Lum_fld_productoKX__c'],
  );
  const suppliers = suppliersOf(org, outlet['Id']);
  const shares = sale ? shareOut(litresIn(sale, from, count), suppliers) : [];
  return shares[suppliers.indexOf(line['Lum_fld_distribuidor__c'])] ?? 0;
}

/** So many months, from the newest on. */
export const litresIn = ({ months }: ProductSales, from: number, count: number) =>
  sumOf(months.slice(from, from + count));

/** Counted in tenths of a litre, so that it is exact. */
export const sumOf = (litres: number[]) =>
  litres.reduce((sum, one) => sum + Math.round(10 * one), 0) / 10;

/** How many months of the year are closed. */
export const yearToDate = () => closedMonth().getMonth() + 1;
