/*
 * Checks how typed amounts become whole units, and when selected amounts match the required total.
 */
import { Material } from '../../models/material';
import { areAmountsComplete, wholeAmount } from './complements';

it.each([
  ['3', '3'],
  ['2.9', '2'],
  ['0', ''],
  ['0.5', ''],
  ['-4', ''],
  ['-', ''],
  ['', ''],
])('If the user types "%s" as the amount of a material, "%s" is stored', (input, expected) => {
  expect(wholeAmount(input)).toBe(expected);
});

// In the first row, the empty amount counts as zero: 3 + 0 + 1 = 4. The last row is accepted
// despite three required units, because there is nothing to select.
it.each<[amounts: string[], units: number, expected: boolean]>([
  [['3', '', '1'], 4, true],
  [['3', '1'], 3, false],
  [['1', '1'], 3, false],
  [['', ''], 0, true],
  [[], 3, true],
])(
  'The selected amounts %j of bottles or stickers are accepted if %s are required in total: %s',
  (amounts, units, expected) => {
    const materials = amounts.map((CupoSeleccionado) => new Material({ CupoSeleccionado }));
    expect(areAmountsComplete(materials, units)).toBe(expected);
  },
);
