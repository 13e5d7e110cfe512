import type { Row, Value } from '../records';
import { packs } from '../schema/trade';
import { litresIn, sumOf, type ProductSales } from './product-sales';

/** The brands of each segment, in the order in which they are wanted. */
const segments = {
  Lager: ['Korvane Clásica', 'Lumbre'],
  Especiales: ['Korvane Tostada', 'Vedra Mayor'],
  'Sin alcohol': ['Vedra Sin'],
};

/** What a point of sale should have: one of the brands of each group. */
export const groups = Object.entries(segments).flatMap(([segment, brands]) =>
  packs.map((pack) => ({ segment, brands, pack })),
);

/** The highest percentages that are shown red and amber. */
export const limits = { limiteSuperiorRojo: 20, limiteSuperiorAmarillo: 69 };

/** Litres of a brand in a pack, in so many months from the newest on. */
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

/** The groups of which something was bought in those months. Two are what counts. */
export const groupsBought = (sales: ProductSales[], from = 0, count = 2) =>
  groups.filter(({ brands, pack }) =>
    brands.some((brand) => litresOfPack(sales, brand, pack, from, count) > 0),
  );

const percentOf = (bought: object[]) => Math.round((100 * bought.length) / groups.length);

/** How much of the assortment that is. */
export const compliance = (sales: ProductSales[], from = 0, count = 2) =>
  percentOf(groupsBought(sales, from, count));

/** What an account itself says of it. */
export function ratingOf(sales: ProductSales[]): Row {
  const bought = groupsBought(sales);
  const percent = percentOf(bought);
  const colour = percent > limits.limiteSuperiorRojo ? 'Amarillo' : 'Rojo';
  return {
    VELMO_fld_CumplimientoPorcentaje__c: percent,
    VELMO_fld_CumplimientoSurtidoPicos__c: `${bought.length}/${groups.length}`,
    VELMO_fld_CumplimientoSurtidoPicosColor__c:
      percent > limits.limiteSuperiorAmarillo ? 'Verde' : colour,
  };
}
