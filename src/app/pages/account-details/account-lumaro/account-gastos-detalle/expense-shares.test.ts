import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withOwn } from '../own-lines';
import { changedOf, linesOfPack, obstacleOf, totalOf, withShares } from './expense-shares';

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
  [100, 'a 33, b 33, c 34', 100, undefined],
  // The cents are cut off, one by one.
  [100, 'a 33.33, b 33.33, c 33.34', 99, 'igual al importe'],
  [100, 'a 33.33, b 33.33, c 34', 100, 'igual al importe'],
  [100.5, 'a 100.5', 100, 'igual al importe'],
  [0.3, 'a 0.1, b 0.2', 0, 'igual al importe'],
  [600, 'a 600, b, c 0', 600, undefined],
  [600, 'a 599.999', 600, undefined],
  [600, 'a 599', 599, 'igual al importe'],
  [600, '', 0, 'igual al importe'],
  [680, 'a 700, b -20', 680, 'no puede ser negativo'],
])('%d € over "%s" make a total of %d; in the way: %s', (amount, texts, total, obstacle) => {
  expect(totalOf(lines(texts), 'repartoModif')).toBe(total);
  expect(obstacleOf(lines(texts), amount)).toEqual(obstacle && expect.stringContaining(obstacle));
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
