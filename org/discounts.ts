import type { Row } from './records';

/**
 * Fields of a policy line for each type of discount. The first field says whether the user has entered euros
 * per litre, percent, or euros per keg or box. The others contain the discount in each of these forms.
 */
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
 * Converts each discount of a policy line from the form in which the user has entered it, such as percent, to
 * the other forms, such as euros per litre. The prices come from the discount matrix. If the price of the
 * product is unknown, the converted discounts become null.
 */
export function convertDiscounts(line: Row, matrix: Row[]): void {
  const price = matrix.find(
    (row) =>
      row['Lum_fld_producto__c'] === line['Lum_fld_productoKX__c'] &&
      row['Lum_fld_distribuidor__c'] === line['Lum_fld_distribuidor__c'],
  );
  const tariff = Number(price?.['Lum_fld_sobretarifa__c'] || price?.['Lum_fld_tarifa__c']);
  /**
   * A discount of 1 € per keg or box, converted to euros per litre, to percent, and to euros per keg or box.
   */
  const rates = [1 / Number(price?.['Lum_fld_litros_unidad__c']), 100 / tariff, 1];
  for (const [unit, ...amounts] of discounts) {
    if (!line[unit]) continue;
    const unitIndex = Number(line[unit]) - 1;
    const amount = Number(line[amounts[unitIndex]]);
    amounts.forEach((field, index) => {
      if (index === unitIndex) return;
      const converted = Number(
        ((amount / rates[unitIndex]) * rates[index]).toFixed(decimals[index]),
      );
      line[field] = amount ? (Number.isFinite(converted) ? converted : null) : 0;
    });
  }
}
