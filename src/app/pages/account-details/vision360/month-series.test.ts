import { highestValue, monthSeries, type MonthVolumes } from './month-series';

const zeros = (count: number) => Array<number>(count).fill(0);

it.each<[string, MonthVolumes['volumenesPorAnioYMesBH'], number | undefined, number[], number[]]>([
  [
    'missing months as zeros',
    { anioActual: { 1: 10, 12: '20' }, anioAnterior: { 12: 5 } },
    12,
    [10, ...zeros(10), 20],
    [...zeros(11), 5],
  ],
  ['no future months', { anioActual: { 1: 10 } }, 3, [10, 0, 0], []],
  ['a month that is not closed yet', { anioActual: { 4: 10 } }, 3, [0, 0, 0, 10], []],
  ['only the months 1 to 12', { anioActual: { 0: 7, 13: 7, x: 7, 2: 'x' } }, 2, [0, 0], []],
  ['no line for an unknown year', { anioAnterior: {} }, 3, [], zeros(12)],
  ['no lines without a response', null, undefined, [], []],
])('Monthly volumes chart shows %s', (_, volumenesPorAnioYMesBH, mes, current, previous) => {
  const series = monthSeries({ mes, volumenesPorAnioYMesBH }, 'BH');
  expect(series.map(({ values }) => values)).toEqual([current, previous]);
});

it('Monthly volumes chart: the scale reaches the highest value of both years', () => {
  const volumenesPorAnioYMes = { anioActual: { 1: 500, 2: 20 }, anioAnterior: { 7: '800' } };
  expect(highestValue(monthSeries({ volumenesPorAnioYMes }, 'total'))).toBe(800);
  expect(highestValue(monthSeries({}, 'total'))).toBe(0);
});
