import type { MatrizDescuento } from '../../../models/discount';
import { removeDuplicates } from '../../../services/utils/lists';
import type { SelectOption } from '../../basics/inputs/select-input/select-option';

/**
 * Values that the user has selected to find a product in the discount matrix: a pack, a brand and the ID of a
 * product, in this order. If the user has only selected a pack, the array has only one value.
 */
export type MatrixChoice = readonly string[];

const levels = [
  'Lum_fld_tipodeenvase__c',
  'Lum_fld_marcamarketing__c',
  'Lum_fld_producto__c',
] as const;

/** Returns the rows of the discount matrix that match the selected values. */
export const matchingRows = (rows: MatrizDescuento[], choice: MatrixChoice) =>
  rows.filter((row) => choice.every((value, level) => row[levels[level]] === value));

/**
 * Returns the pack, brand and product ID in a row of the discount matrix, as if the user had selected them.
 */
export const choiceOf = (row: MatrizDescuento): MatrixChoice => levels.map((level) => row[level]);

/**
 * Returns the options for three drop-down lists: pack, brand and product. The brands depend on the selected
 * pack, and the products on the selected pack and brand. Until the user has selected these, the lists that
 * depend on them are empty.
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
