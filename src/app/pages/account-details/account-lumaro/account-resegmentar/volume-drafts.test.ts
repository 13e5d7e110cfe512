import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { withUserLines } from '../user-lines';
import { alreadySaved } from './volume-drafts';

/**
 * Creates a line of the list of expected volumes from a text: "x A 5" has the ID x, product A and the volume
 * 5. "A 5" is a new line, which has no ID yet.
 */
function line(text: string): ResegmentacionLumaro {
  const [volume, idProducto, id = ''] = text.split(' ').reverse();
  return {
    ...{ id, idProducto, codigoProducto: '', descripcionProducto: '' },
    volEstimado: Number(volume),
  };
}
const formatLine = ({ id, idProducto, volEstimado }: ResegmentacionLumaro) =>
  `${id} ${idProducto} ${volEstimado}`.trim();
const byProduct = (lines: ResegmentacionLumaro[]) =>
  Object.fromEntries(lines.map((volumeLine) => [volumeLine.idProducto, volumeLine]));

it.each<[what: string, typed: string[], now: string[], shown: string[], held: string[]]>([
  [
    'nobody else has changed the list',
    ['C 0', 'x A 7', 'B 2'],
    ['x A 5', 'y D 3'],
    ['x A 7', 'y D 3', 'C 0', 'B 2'],
    [],
  ],
  [
    'the org has saved a new volume, but the response was lost, and the user has changed the volume again',
    ['B 2', 'C 4'],
    ['x A 5', 'z B 1', 'v C 4'],
    ['x A 5', 'z B 2', 'v C 4'],
    ['C'],
  ],
  ['a colleague has deleted the product from the list', ['x A 7'], ['y D 3'], ['y D 3', 'A 7'], []],
])(
  'List of expected volumes: keeps the volumes that the user has typed if %s',
  (_, userTexts, orgTexts, expectedTexts, savedProducts) => {
    const [orgLines, userLines] = [orgTexts.map(line), userTexts.map(line)];
    expect(withUserLines(orgLines, userLines).map(formatLine)).toEqual(expectedTexts);
    expect(Object.keys(alreadySaved(orgLines, byProduct(userLines)))).toEqual(savedProducts);
  },
);
