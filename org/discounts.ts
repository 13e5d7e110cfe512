import type { Row } from './records';

/** Where a policy line keeps each discount: the code of its unit, and the amount in euros a litre, percent and euros a unit. */
const discounts = [
  [
    'Lum_fld_unidadesBonificacion__c',
    'Lum_fld_bonificacionEuroLitro__c',
    'Lum_fld_bonificacionPorcentaje__c',
    'Lum_fld_bonificacionEuroUnidad__c',
  ],
  [
    'Lum_fld_unidadesRappel__c',
    'Lum_fld_rappelEuroLitro__c',
    'Lum_fld_rappelPorcentaje__c',
    'Lum_fld_rappelEuroUnidad__c',
  ],
  [
    'Lum_fld_unidadesAAEE__c',
    'Lum_fld_AAEEeurolitro__c',
    'Lum_fld_AAEEporcentaje__c',
    'Lum_fld_AAEEeurounidad__c',
  ],
];
const decimals = [4, 2, 2];

/**
 * Works each discount of a policy line out in the other units, from the amount in its own. What the product costs stands
 * in the discount matrix; without a row there, the others are not known.
 */
export function workOutDiscounts(line: Row, matrix: Row[]): void {
  const price = matrix.find(
    (row) =>
      row['Lum_fld_producto__c'] === line['Lum_fld_productoKX__c'] &&
      row['Lum_fld_distribuidor__c'] === line['Lum_fld_distribuidor__c'],
  );
  const tariff = Number(price?.['Lum_fld_sobretarifa__c'] || price?.['Lum_fld_tarifa__c']);
  /** How much of each unit is a euro a unit. */
  const rates = [1 / Number(price?.['Lum_fld_litros_unidad__c']), 100 / tariff, 1];
  for (const [unit, ...amounts] of discounts) {
    if (!line[unit]) continue;
    const own = Number(line[unit]) - 1;
    const amount = Number(line[amounts[own]]);
    amounts.forEach((field, at) => {
      if (at === own) return;
      const worth = Number(((amount / rates[own]) * rates[at]).toFixed(decimals[at]));
      line[field] = amount ? (Number.isFinite(worth) ? worth : null) : 0;
    });
  }
}
