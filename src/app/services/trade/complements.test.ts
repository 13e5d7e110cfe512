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
])('The typed amount "%s" is stored as "%s"', (input, expected) => {
  expect(wholeAmount(input)).toBe(expected);
});

it.each<[amounts: string[], units: number, expected: boolean]>([
  [['3', '', '1'], 4, true],
  [['3', '1'], 3, false],
  [['1', '1'], 3, false],
  [['', ''], 0, true],
  [[], 3, true],
])(
  'The amounts %j of bottles or stickers are accepted if %d units are required: %s',
  (amounts, units, expected) => {
    const materials = amounts.map((CupoSeleccionado) => new Material({ CupoSeleccionado }));
    expect(areAmountsComplete(materials, units)).toBe(expected);
  },
);
