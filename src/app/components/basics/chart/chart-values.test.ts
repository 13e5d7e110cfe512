import { emptyText, placeLabels, type ChartSeries } from './chart-values';

const line = (...values: (number | null)[]): ChartSeries => ({ name: '', color: 'green', values });

it.each([
  ['no line', 'Sin conexión', []],
  ['no known value', 'Sin conexión', [line(null, null), line()]],
  ['nothing but zeros', 'Todos los valores son 0.', [line(0, null), line(0, 0)]],
  ['a value below zero', '', [line(null, null), line(0, -3)]],
])('a chart with %s says "%s"', (_, text, series) => {
  expect(emptyText(series, 'Sin conexión')).toBe(text);
});

/** Points of a line, named after it and their month. */
const dots = (name: string, distance: number, ...heights: (number | null)[]) =>
  heights.map((y, month) =>
    y === null ? null : { x: month * distance, y, text: `${name}${month + 1}`, width: 30 },
  );

it.each([
  [
    'the higher value of a month above, the lower one below',
    [dots('a', 40, 50, 50), dots('b', 40, 60, 40)],
    'a1↑ a2↓ b1↓ b2↑',
  ],
  ['equal values on both sides', [dots('a', 40, 50), dots('b', 40, 50)], 'a1↑ b1↓'],
  ['only what is known', [dots('a', 40, null, 50), dots('b', 40, 50, null)], 'a2↑ b1↑'],
  ['a low value above when the months are near', [dots('a', 40, 20), dots('b', 40, 95)], 'a1↑ b1↑'],
  ['the same zero once', [dots('a', 40, 100), dots('b', 40, 100)], 'a1↑'],
  ['first, where room is short, the last value', [dots('a', 20, 50, 50, 50, 50)], 'a1↑ a4↑'],
  ['then the highest and the lowest', [dots('a', 20, 51, 50, 51, 52, 51, 51, 51)], 'a2↑ a4↑ a7↑'],
])('writes %s', (_, lines, expected) => {
  const written = placeLabels(lines, 100).map(({ line, text, y }) => {
    const dot = lines[line].find((one) => one?.text === text)!;
    return `${text}${y < dot.y ? '↑' : '↓'}`;
  });
  expect(written.sort().join(' ')).toBe(expected);
});
