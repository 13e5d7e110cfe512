import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { withUserLines } from '../own-lines';
import { alreadySaved } from './volume-drafts';

/** Makes a line from a text: "x A 5" has the ID x, product A and the volume 5. "A 5" is a new line. */
function line(text: string): ResegmentacionLumaro {
  const [volume, idProducto, id = ''] = text.split(' ').reverse();
  return {
    ...{ id, idProducto, codigoProducto: '', descripcionProducto: '' },
    volEstimado: Number(volume),
  };
}
const write = ({ id, idProducto, volEstimado }: ResegmentacionLumaro) =>
  `${id} ${idProducto} ${volEstimado}`.trim();
const byProduct = (lines: ResegmentacionLumaro[]) =>
  Object.fromEntries(lines.map((one) => [one.idProducto, one]));

it.each<[what: string, typed: string[], now: string[], shown: string[], held: string[]]>([
  [
    'the org has not changed',
    ['C 0', 'x A 7', 'B 2'],
    ['x A 5', 'y D 3'],
    ['x A 7', 'y D 3', 'C 0', 'B 2'],
    [],
  ],
  [
    'the response to a new line was lost, and the volume was changed again',
    ['B 2', 'C 4'],
    ['x A 5', 'z B 1', 'v C 4'],
    ['x A 5', 'z B 2', 'v C 4'],
    ['C'],
  ],
  ['a colleague has deleted the line', ['x A 7'], ['y D 3'], ['y D 3', 'A 7'], []],
])('Resegmentation keeps typed volumes if %s', (_, typed, now, shown, held) => {
  const [list, lines] = [now.map(line), typed.map(line)];
  expect(withUserLines(list, lines).map(write)).toEqual(shown);
  expect(Object.keys(alreadySaved(list, byProduct(lines)))).toEqual(held);
});
