import { emptyText, placeLabels, type ChartSeries } from './chart-values';

const line = (...values: (number | null)[]): ChartSeries => ({ name: '', color: 'green', values });

it.each([
  ['no lines', 'Sin conexión', []],
  ['no known values', 'Sin conexión', [line(null, null), line()]],
  ['only zeros', 'Todos los valores son 0.', [line(0, null), line(0, 0)]],
  ['a negative value', '', [line(null, null), line(0, -3)]],
])('Chart with %s: shows the message "%s"', (_, text, series) => {
  expect(emptyText(series, 'Sin conexión')).toBe(text);
});

/**
 * Creates the points of a chart line. The text of each point consists of the line's name and the month, such
 * as "a1".
 */
const dots = (name: string, distance: number, ...heights: (number | null)[]) =>
  heights.map((y, month) =>
    y === null ? null : { x: month * distance, y, text: `${name}${month + 1}`, width: 30 },
  );

it.each([
  [
    'are above the higher value of a month and below the lower one',
    [dots('a', 40, 50, 50), dots('b', 40, 60, 40)],
    'a1↑ a2↓ b1↓ b2↑',
  ],
  ['are on different sides of two equal values', [dots('a', 40, 50), dots('b', 40, 50)], 'a1↑ b1↓'],
  [
    'are left out for unknown values',
    [dots('a', 40, null, 50), dots('b', 40, 50, null)],
    'a2↑ b1↑',
  ],
  [
    'are above a low value if there is no room below',
    [dots('a', 40, 20), dots('b', 40, 95)],
    'a1↑ b1↑',
  ],
  [
    'show only one zero if both lines are zero in a month',
    [dots('a', 40, 100), dots('b', 40, 100)],
    'a1↑',
  ],
  [
    'show at least the final value if there is not enough space',
    [dots('a', 20, 50, 50, 50, 50)],
    'a1↑ a4↑',
  ],
  [
    'show the highest and the lowest value next, if there is more space',
    [dots('a', 20, 51, 50, 51, 52, 51, 51, 51)],
    'a2↑ a4↑ a7↑',
  ],
])('The value labels of a chart %s', (_, lines, expected) => {
  const labels = placeLabels(lines, 100).map(({ line, text, y }) => {
    const dot = lines[line].find((candidate) => candidate?.text === text)!;
    return `${text}${y < dot.y ? '↑' : '↓'}`;
  });
  expect(labels.sort().join(' ')).toBe(expected);
});
