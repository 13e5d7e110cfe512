import { obstacleOfSheets } from './request-obstacles';
import type { ImplementacionFrostel } from './cooling-order';

const noSheetMessage = 'La implementación tiene que tener al menos una ficha';
const conditionedMessage =
  'El envío de este PLV está condicionado al envío de otros materiales promocionales';

/**
 * Each letter is a promotional sheet. A capital letter means that it is selected, and "c" or "C" that it can
 * only be requested together with others.
 */
it.each([
  ['', noSheetMessage],
  ['fc', noSheetMessage],
  ['F', ''],
  ['FC', ''],
  ['fC', conditionedMessage],
  ['CC', conditionedMessage],
])(
  'A request with the promotional sheets "%s" (capital letter: selected, C: only together with others) gets the error "%s"',
  (letters, expected) => {
    const sheets = [...letters].map((letter) => ({
      seleccionado: letter === letter.toUpperCase(),
      implementacionCondicionada: letter.toLowerCase() === 'c',
    }));
    expect(obstacleOfSheets(sheets as ImplementacionFrostel[])).toBe(expected);
  },
);
