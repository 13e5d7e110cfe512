import type { Row, Value } from '../records';
import { packs } from '../schema/trade';
import { litresIn, sumOf, type ProductSales } from './product-sales';

/** Brands of each segment, in order of priority. */
const segments = {
  Lager: ['Korvane Clásica', 'Lumbre'],
  Especiales: ['Korvane Tostada', 'Vedra Mayor'],
  'Sin alcohol': ['Vedra Sin'],
};

/** Groups of the recommended assortment. A point of sale should buy one of the brands of each group. */
export const groups = Object.entries(segments).flatMap(([segment, brands]) =>
  packs.map((pack) => ({ segment, brands, pack })),
);

/** Highest percentages that are shown in red and in amber. */
export const limits = { limiteSuperiorRojo: 20, limiteSuperiorAmarillo: 69 };

/** Returns the litres of a brand that were sold in one kind of pack during the given months. */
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

/** Returns the groups bought in the given months: by default in the last two, which decide the compliance. */
export const groupsBought = (sales: ProductSales[], from = 0, count = 2) =>
  groups.filter(({ brands, pack }) =>
    brands.some((brand) => litresOfPack(sales, brand, pack, from, count) > 0),
  );

const percentOf = (boughtGroups: object[]) =>
  Math.round((100 * boughtGroups.length) / groups.length);

/** Returns the percentage of assortment groups that were bought in the given months. */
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
