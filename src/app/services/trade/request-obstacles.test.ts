import { obstacleOfSheets } from './request-obstacles';
import type { ImplementacionFrostel } from './cooling-order';

const none = 'La implementación tiene que tener al menos una ficha';
const conditioned =
  'El envío de este PLV está condicionado al envío de otros materiales promocionales';

/** A letter for each sheet: "c" for one that is not sent alone, a capital for a ticked one. */
it.each([
  ['', none],
  ['fc', none],
  ['F', ''],
  ['FC', ''],
  ['fC', conditioned],
  ['CC', conditioned],
])('tells whether a request can be made with the sheets "%s"', (letters, expected) => {
  const sheets = [...letters].map((letter) => ({
    seleccionado: letter === letter.toUpperCase(),
    implementacionCondicionada: letter.toLowerCase() === 'c',
  }));
  expect(obstacleOfSheets(sheets as ImplementacionFrostel[])).toBe(expected);
});
