import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withOwn } from '../own-lines';
import { changedOf, isSharedOut, linesOfPack, totalOf, withShares } from './expense-shares';

/** "barril 30" is the line of that product, with that share and, after a colon, that id. */
const line = (text: string) => {
  const [idProducto, share, id = ''] = text.split(/[ :]/);
  const repartoModif = share ? Number(share) : undefined;
  return { id, idProducto, repartoOriginal: repartoModif, repartoModif } as GastoExcepcionalDetalle;
};
const lines = (texts: string) => (texts ? texts.split(', ').map(line) : []);
const written = (list: GastoExcepcionalDetalle[]) =>
  list
    .map(({ id, idProducto, repartoModif = '' }) => `${idProducto} ${repartoModif}:${id}`)
    .join(', ');

it.each([
  [100, 'a 33, b 33, c 34', 100, true],
  // The cents are cut off, one by one.
  [100, 'a 33.33, b 33.33, c 33.34', 99, false],
  [100, 'a 33.33, b 33.33, c 34', 100, false],
  [100.5, 'a 100.5', 100, false],
  [0.3, 'a 0.1, b 0.2', 0, false],
  [600, 'a 600, b, c 0', 600, true],
  [600, 'a 599.999', 600, true],
  [600, 'a 599', 599, false],
  [600, '', 0, false],
])('%d € over "%s" make a total of %d: shared out is %s', (amount, texts, total, expected) => {
  expect(totalOf(lines(texts), 'repartoModif')).toBe(total);
  expect(isSharedOut(lines(texts), amount)).toBe(expected);
});

it.each([
  ['', 'b d a c'],
  ['Botella', 'd c'],
  ['BOTELLÍN ', 'c'],
  ['Lata', ''],
])('of the pack "%s" there are "%s", the largest volume first', (pack, expected) => {
  const list = [
    { ...line('a'), volumenAc: 1, envaseProducto: 'Barril' },
    { ...line('b'), volumenAc: 9, envaseProducto: null as never },
    { ...line('c'), volumenAc: 1, envaseProducto: 'Botella botellin' },
    { ...line('d'), volumenAc: 5, envaseProducto: 'botella' },
  ];
  expect(
    linesOfPack(list, pack)
      .map(({ idProducto }) => idProducto)
      .join(' '),
  ).toBe(expected);
});

it('leaves nothing for the lines over which the org has not shared out the amount', () => {
  const shared = withShares(lines('a 1:1, b 2:2, c'), lines('b 60:2, c 40, other 7'));
  expect(written(shared)).toBe('a 0:1, b 60:2, c 40:');
  expect(shared[0].repartoOriginal).toBe(0);
});

it.each([
  ['nothing was changed', 'a 1:1, b 2:2', 'a 1:1, b 2:2', ''],
  ['a share was changed', 'a 1:1, b 2:2', 'a 1:1, b 5:2', 'b 5:2'],
  ['a line was added', 'a 1:1', 'a 1:1, b', 'b :'],
])('knows what the org does not have when %s', (_, held, own, expected) => {
  const changed = changedOf(lines(own), lines(held));
  expect(written(changed)).toBe(expected);
  expect(written(withOwn(lines(held), changed))).toBe(written(lines(own)));
});

it.each([
  ['has made the new line without saying so', 'a 1:1, b 0:7', 'a 1:1, b 5:7'],
  ['has made all lines anew', 'a 1:8', 'a 1:8, b 5:'],
  ['has lines of its own', 'a 3:1, c 4:9', 'a 3:1, c 4:9, b 5:'],
])('lays the user’s lines over those of the org where it %s', (_, held, expected) => {
  expect(written(withOwn(lines(held), lines('b 5')))).toBe(expected);
});
