import type { MatrizDescuento } from '../../../models/discount';
import { removeDuplicates } from '../../../services/utils/lists';
import type { SelectOption } from '../../basics/inputs/select-input/select-option';

/** What is sought in the discount matrix, as far as it was chosen: a pack, a brand, the id of a product. */
export type MatrixChoice = readonly string[];

const levels = [
  'Lum_fld_tipodeenvase__c',
  'Lum_fld_marcamarketing__c',
  'Lum_fld_producto__c',
] as const;

/** The rows that are left, in the order of the matrix. */
export const chosenRows = (rows: MatrizDescuento[], choice: MatrixChoice) =>
  rows.filter((row) => choice.every((value, level) => row[levels[level]] === value));

/** The choice that leads to a row. */
export const choiceOf = (row: MatrizDescuento): MatrixChoice => levels.map((level) => row[level]);

/** The selects of a choice, each with what is left to choose from. There is nothing before the one above has its value. */
export function optionsOfMatrix(
  rows: MatrizDescuento[],
  choice: MatrixChoice,
  nameOf: (row: MatrizDescuento) => string,
): SelectOption[][] {
  const names = [levels[0], levels[1]].map((field) => (row: MatrizDescuento) => row[field]);
  return [...names, nameOf].map((labelOf, level) => {
    if (level > choice.length) return [];
    const options = chosenRows(rows, choice.slice(0, level)).map((row) => ({
      value: row[levels[level]],
      label: labelOf(row),
    }));
    return removeDuplicates(options, 'label');
  });
}
