/*
 * Tests the calculations behind dividing an expense among products: totals and validation,
 * filtering by pack, automatic division, and merging unsaved changes with the lines of the org.
 * Most cases write lines as short texts, which `lines` parses and `formatLines` turns back into
 * text, so that whole lists can be compared as strings.
 */
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withUserLines } from '../user-lines';
import {
  changedLines,
  hasSameShares,
  linesOfPack,
  validationErrorOf,
  totalOf,
  withShares,
} from './expense-shares';

/**
 * Creates a line of an expense, which says how much of the amount a product gets: "barril 30:7" has the
 * product "barril", a share of 30 € and the ID 7.
 */
const line = (text: string) => {
  // "b 5:2" becomes product b, share 5 and ID 2, while "b" alone has an undefined share and the ID
  // '', like a product the user has just added.
  const [idProducto, share, id = ''] = text.split(/[ :]/);
  // Tests the text and not the number, so "c 0" gets a share of 0 and not undefined.
  const repartoModif = share ? Number(share) : undefined;
  return { id, idProducto, repartoOriginal: repartoModif, repartoModif } as GastoExcepcionalDetalle;
};
/**
 * Splitting '' would return one empty text, and so a line without a product instead of no lines.
 */
const lines = (texts: string) => (texts ? texts.split(', ').map(line) : []);
const formatLines = (list: GastoExcepcionalDetalle[]) =>
  list
    .map(({ id, idProducto, repartoModif = '' }) => `${idProducto} ${repartoModif}:${id}`)
    .join(', ');

it.each([
  [100, 'a 33, b 33, c 34', 100, 'none'],
  // The displayed total ignores the cents of each share: 33.33 + 33.33 + 33.34 is shown as 99.
  [100, 'a 33.33, b 33.33, c 33.34', 99, 'igual al importe'],
  [100, 'a 33.33, b 33.33, c 34', 100, 'igual al importe'],
  [100.5, 'a 100.5', 100, 'igual al importe'],
  [0.3, 'a 0.1, b 0.2', 0, 'igual al importe'],
  [600, 'a 600, b, c 0', 600, 'none'],
  [600, 'a 599.999', 600, 'none'],
  [600, 'a 599', 599, 'igual al importe'],
  [600, '', 0, 'igual al importe'],
  [680, 'a 700, b -20', 680, 'no puede ser negativo'],
])(
  'If an expense of %d € is divided among products as "%s", the page shows the total %d and the error message: %s',
  (amount, texts, total, error) => {
    expect(totalOf(lines(texts), 'repartoModif')).toBe(total);
    // A total that looks right isn't enough: 33.33 + 33.33 + 34 is shown as 100 but is really
    // 100.66. A negative share is rejected even if the total matches, as with 700 − 20 = 680.
    expect(validationErrorOf(lines(texts), amount) ?? 'none').toContain(error);
  },
);

it.each([
  ['', 'b d a c'],
  ['Botella', 'd c'],
  ['BOTELLÍN ', 'c'],
  ['Lata', ''],
])(
  'Filtering the products of an expense by the pack format "%s" returns the products "%s", sorted by volume',
  (pack, expected) => {
    // Products a and c have the same volume, so the expected "b d a c" also checks that ties keep
    // their order. Product b has no pack and appears only without a filter. "BOTELLÍN " finds
    // "Botella botellin" despite its capitals, accent and trailing space.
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
  },
);

it('Automatic division of an expense among products: a product gets 0 € if the org has calculated no share for it', () => {
  const result = withShares(lines('a 1:1, b 2:2, c'), lines('b 60:2, c 40, other 7'));
  expect(formatLines(result)).toBe('a 0:1, b 60:2, c 40:');
  // Checked separately because `formatLines` leaves out `repartoOriginal`.
  expect(result[0].repartoOriginal).toBe(0);
});

it.each([
  ['the user has changed nothing', 'a 1:1, b 2:2', 'a 1:1, b 2:2', ''],
  ['the user has changed a share', 'a 1:1, b 2:2', 'a 1:1, b 5:2', 'b 5:2'],
  ['the user has added a product', 'a 1:1', 'a 1:1, b', 'b :'],
])(
  'Division of an expense among products: recognizes unsaved changes: %s',
  (_, orgLines, userLines, expected) => {
    const unsavedLines = changedLines(lines(userLines), lines(orgLines));
    expect(formatLines(unsavedLines)).toBe(expected);
    // Applying the recognized changes to the lines of the org must give back exactly what the user
    // saw.
    expect(formatLines(withUserLines(lines(orgLines), unsavedLines))).toBe(
      formatLines(lines(userLines)),
    );
  },
);

it('Division of an expense among products: a share that the org returns as null is 0 €, and not a change', () => {
  const orgLines = [{ ...line('a:1'), repartoModif: null }];
  expect(hasSameShares(orgLines, orgLines)).toBe(true);
  expect(hasSameShares(lines('a 0:1'), orgLines)).toBe(true);
});

it.each([
  ['has already saved the product, but the response was lost', 'a 1:1, b 0:7', 'a 1:1, b 5:7'],
  ['has given new IDs to the lines of other products', 'a 1:8', 'a 1:8, b 5:'],
  ['has another product that a colleague has added', 'a 3:1, c 4:9', 'a 3:1, c 4:9, b 5:'],
])(
  'Division of an expense among products: keeps a product that the user has added, and its share, if the org %s',
  (_, orgLines, expected) => {
    // Lines are matched by product: in the first case b takes over the ID 7 but keeps the user's
    // share of 5. If the org doesn't have b, it is added at the end.
    expect(formatLines(withUserLines(lines(orgLines), lines('b 5')))).toBe(expected);
  },
);
