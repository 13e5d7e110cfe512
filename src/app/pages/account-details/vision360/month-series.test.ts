/*
 * Tests how monthly volumes keyed by month number become the lists of values that the chart draws,
 * and how its scale is found. Each row gives the response, the last closed month, and the expected
 * values for this year and last year.
 */
import { highestValue, monthSeries, type MonthVolumes } from './month-series';

const zeros = (count: number) => Array<number>(count).fill(0);

// This year's list is as long as the closed month or the latest month with data, whichever is
// greater: month 3 closed and data in month 4 give four values. Last year has 12 values if its
// data is present.
it.each<[string, MonthVolumes['volumenesPorAnioYMesBH'], number | undefined, number[], number[]]>([
  [
    'missing months as zeros',
    { anioActual: { 1: 10, 12: '20' }, anioAnterior: { 12: 5 } },
    12,
    [10, ...zeros(10), 20],
    [...zeros(11), 5],
  ],
  ['no future months', { anioActual: { 1: 10 } }, 3, [10, 0, 0], []],
  ['the current month if it already has volumes', { anioActual: { 4: 10 } }, 3, [0, 0, 0, 10], []],
  ['only the months 1 to 12', { anioActual: { 0: 7, 13: 7, x: 7, 2: 'x' } }, 2, [0, 0], []],
  ['no line for an unknown year', { anioAnterior: {} }, 3, [], zeros(12)],
  ['no lines without a response', null, undefined, [], []],
])('Chart with monthly volumes shows %s', (_, volumenesPorAnioYMesBH, mes, current, previous) => {
  const series = monthSeries({ mes, volumenesPorAnioYMesBH }, 'BH');
  expect(series.map(({ values }) => values)).toEqual([current, previous]);
});

it('Chart with monthly volumes: the scale reaches the highest volume of both years', () => {
  const volumenesPorAnioYMes = { anioActual: { 1: 500, 2: 20 }, anioAnterior: { 7: '800' } };
  expect(highestValue(monthSeries({ volumenesPorAnioYMes }, 'total'))).toBe(800);
  // Without any values the result is 0, not the -Infinity of an empty `Math.max`.
  expect(highestValue(monthSeries({}, 'total'))).toBe(0);
});
