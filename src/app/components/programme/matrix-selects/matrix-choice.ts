import type { MatrizDescuento } from '../../../models/discount';
import { removeDuplicates } from '../../../services/utils/lists';
import type { SelectOption } from '../../basics/inputs/select-input/select-option';

/** Values selected so far in the discount matrix: a pack, a brand and the ID of a product, in this order. */
export type MatrixChoice = readonly string[];

const levels = [
  'Lum_fld_tipodeenvase__c',
  'Lum_fld_marcamarketing__c',
  'Lum_fld_producto__c',
] as const;

/** Returns the rows that match the selected values, in the order of the matrix. */
export const matchingRows = (rows: MatrizDescuento[], choice: MatrixChoice) =>
  rows.filter((row) => choice.every((value, level) => row[levels[level]] === value));

/** Returns the selected values that lead to a row. */
export const choiceOf = (row: MatrizDescuento): MatrixChoice => levels.map((level) => row[level]);

/**
 * Returns the remaining options for the pack, the brand and the product. A select field has no options until
 * the one before it has a value.
 */
export function optionsOfMatrix(
  rows: MatrizDescuento[],
  choice: MatrixChoice,
  nameOf: (row: MatrizDescuento) => string,
): SelectOption[][] {
  const names = [levels[0], levels[1]].map((field) => (row: MatrizDescuento) => row[field]);
  return [...names, nameOf].map((labelOf, level) => {
    if (level > choice.length) return [];
    const options = matchingRows(rows, choice.slice(0, level)).map((row) => ({
      value: row[levels[level]],
      label: labelOf(row),
    }));
    return removeDuplicates(options, 'label');
  });
}
