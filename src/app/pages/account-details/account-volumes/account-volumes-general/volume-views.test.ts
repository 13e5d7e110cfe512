/*
 * Checks the tables that `volumeTable` builds from a volume answer, for both views. One shared
 * answer feeds the first two tests, and the other two pass small answers of their own for edge
 * cases. Cells are compared as one line of text per row, so a wrong figure, unit or column order
 * shows up in the same assertion.
 */
import { volumeTable, type ProductVolume } from './volume-views';

const product = (codMat: string, tipoEnvase: string, figures: object = {}): ProductVolume => ({
  codMat,
  tipoEnvase,
  descr: codMat,
  marcaMarketing: 'Lumbre',
  ...figures,
});
/**
 * Joins the cells with single spaces. An empty percentage in a row with totals therefore leaves
 * two spaces in a row, or a space at the end if it is the last column.
 */
const texts = (cells: { text: string; unit: string }[]) =>
  cells.map(({ text, unit }) => text + unit).join(' ');

const answer = {
  listaWrappers: [
    product('1', 'Barril', { uds: 0.004, volLMonth: 1234.5, dto: 0.25, volLMonthAa: -1234 }),
    product('2', 'Latas', { uds: 12, acUds: 1, volLAno: 100, dtoAc: 5 }),
    product('3', 'Barril', { uds: 0.004, volLMonth: null, varLTS: -7.14, acUds: 7 }),
    // Second row for the product with the code 1.
    product('1', 'Barril', { acUds: 9 }),
    product('4', 'Otras Botellas', { uds: 1234.5 }),
  ],
  listaWrappersTAM: [
    product('1', 'Barril', { uds: 5, volLMonth: 50, dto: 3, eurLGastoCom: 0.1 }),
    product('9', 'Barril', { uds: 2, volLMonth: 20, eurLGastoCom: 0.2 }),
    product('2', 'Latas', { uds: 1 }),
    product('5', 'Vidrio', { uds: 8 }),
  ],
};

it('Volumes of a point of sale: groups products by pack, and adds up their unrounded figures', () => {
  const { packs, totals } = volumeTable(answer, 'month');
  expect(packs.map(({ name, rows }) => [name, ...rows.map((row) => row.product.codMat)])).toEqual([
    ['Barril', '1', '3', '1'],
    ['Latas', '2'],
    ['Otras Botellas', '4'],
  ]);
  const [kegs, cans] = packs;
  expect(texts(kegs.rows[0].cells)).toBe('0 1.235 0,3% 0 -1.234 0% 0 0 0% 0 0 0%');
  expect(texts(kegs.rows[1].cells)).toBe('0 0 0% 0 0 -7,1% 7 0 0% 0 0 0%');
  // Sums use the raw figures: 0.004 + 0.004 = 0.008 is shown as 0,01, although both rows show 0.
  expect(texts(kegs.totals)).toBe('0,01 1.235  0 -1.234  16 0  0 0 ');
  expect(texts(cans.rows[0].cells)).toBe('12 0 0% 0 0 0% 1 100 5% 0 0 0%');
  expect(texts(totals)).toBe('1.246,51 1.235  0 -1.234  17 100  0 0 ');
});

it('Volumes of a point of sale: shows the year to date next to the last twelve months, and leaves out packs that were not bought this year', () => {
  const { packs, totals } = volumeTable(answer, 'twelveMonths');
  expect(packs.map(({ name, rows }) => [name, ...rows.map((row) => row.product.codMat)])).toEqual([
    ['Barril', '1', '9'],
    ['Latas', '2'],
    ['Otras Botellas'],
  ]);
  const [kegs, , bottles] = packs;
  expect(texts(kegs.rows[0].cells)).toBe('0 0 0% 0 0 0% 5 50 3% 0,10');
  // 0.1 + 0.2 is slightly more than 0.3 in floating point, and rounding to two decimals hides
  // that.
  expect(texts(kegs.totals)).toBe('0 0  0 0  7 70  0,30');
  // The pack is listed because `listaWrappers` contains it, but it has no rows in
  // `listaWrappersTAM`.
  expect(texts(bottles.totals)).toBe('0 0  0 0  0 0  0');
  expect(texts(totals)).toBe('1 100  0 0  8 70  0,30');
});

it('Volumes of a point of sale: does not show the year to date of one product without a code for another one', () => {
  const { packs } = volumeTable(
    {
      listaWrappers: [product('', 'Barril', { acUds: 7 })],
      listaWrappersTAM: [product('', 'Barril', { uds: 5 })],
    },
    'twelveMonths',
  );
  // Both codes are empty strings, which must not count as a match. Otherwise the first cell would
  // show 7.
  expect(texts(packs[0].rows[0].cells)).toBe('0 0 0% 0 0 0% 5 0 0% 0');
});

it('Volumes of a point of sale: shows totals of 0 if nothing was bought', () => {
  const emptyAnswer = { listaWrappers: [], listaWrappersTAM: [] };
  const { packs, totals } = volumeTable(emptyAnswer, 'month');
  expect([packs, texts(totals)]).toEqual([[], '0 0  0 0  0 0  0 0 ']);
});
