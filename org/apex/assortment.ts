import type { Row, Value } from '../records';
import { packs } from '../schema/trade';
import { litresIn, type ProductSales } from './product-sales';
import { sumOf } from './sales';

/** Beer segments, each with its brands in order of priority. */
const segments = {
  Lager: ['Korvane Clásica', 'Lumbre'],
  Especiales: ['Korvane Tostada', 'Vedra Mayor'],
  'Sin alcohol': ['Vedra Sin'],
};

/**
 * Product groups of the recommended assortment, such as lager in kegs. A point of sale should buy at least
 * one brand of each group.
 */
export const groups = Object.entries(segments).flatMap(([segment, brands]) =>
  packs.map((pack) => ({ segment, brands, pack })),
);

/**
 * Highest compliance with the recommended assortment that the application shows in red and in amber, in
 * percent.
 */
export const limits = { limiteSuperiorRojo: 20, limiteSuperiorAmarillo: 69 };

/**
 * Returns how many litres of a brand were sold in one kind of pack, such as kegs, during the given months.
 */
export const litresOfPack = (
  sales: ProductSales[],
  brand: Value,
  pack: string,
  from: number,
  count: number,
) =>
  sumOf(
    sales
      .filter(
        ({ product }) =>
          product['KX_fld_jmMarcaMarketing__c'] === brand && product['KX_fld_jmEnvase__c'] === pack,
      )
      .map((sale) => litresIn(sale, from, count)),
  );

/**
 * Returns the product groups that a point of sale has bought in the given months. The default is the last two
 * months, because the compliance with the recommended assortment depends on them.
 */
export const groupsBought = (sales: ProductSales[], from = 0, count = 2) =>
  groups.filter(({ brands, pack }) =>
    brands.some((brand) => litresOfPack(sales, brand, pack, from, count) > 0),
  );

const percentOf = (boughtGroups: object[]) =>
  Math.round((100 * boughtGroups.length) / groups.length);

/**
 * Returns the percentage of the recommended product groups that a point of sale has bought in the given
 * months.
 */
export const compliance = (sales: ProductSales[], from = 0, count = 2) =>
  percentOf(groupsBought(sales, from, count));

/** Returns the fields of an account that show its compliance with the recommended assortment. */
export function complianceFields(sales: ProductSales[]): Row {
  const boughtGroups = groupsBought(sales);
  const percent = percentOf(boughtGroups);
  const colour = percent > limits.limiteSuperiorRojo ? 'Amarillo' : 'Rojo';
  return {
    VELMO_fld_CumplimientoPorcentaje__c: percent,
    VELMO_fld_CumplimientoSurtidoPicos__c: `${boughtGroups.length}/${groups.length}`,
    VELMO_fld_CumplimientoSurtidoPicosColor__c:
      percent > limits.limiteSuperiorAmarillo ? 'Verde' : colour,
  };
}
