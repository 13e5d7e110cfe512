/*
 * Checks how `requestsInARow` counts requests that wait for each other, with short timelines
 * written as pairs of start and end.
 */
import { expect, it } from 'vitest';
import { requestsInARow } from './requests-in-a-row';

// Sorted by their ends, the spans of the fourth case end at 10, 19, 30 and 50. The chain takes the
// first three, and skips [0, 50] because it started before 30.
it.each<{ title: string; spans: [start: number, end: number | null][]; count: number }>([
  { title: 'none without requests', spans: [], count: 0 },
  {
    title: 'one if all run at the same time',
    spans: [
      [0, 10],
      [1, 11],
      [2, 12],
    ],
    count: 1,
  },
  {
    title: 'each one that waits for the previous one',
    spans: [
      [0, 10],
      [10, 20],
      [25, 30],
    ],
    count: 3,
  },
  {
    title: 'the longest chain, in any order and beside a long request',
    spans: [
      [20, 30],
      [0, 50],
      [0, 10],
      [11, 19],
    ],
    count: 3,
  },
  {
    title: 'no request that is still running',
    spans: [
      [0, 10],
      [11, null],
    ],
    count: 1,
  },
])('Requests in a row: counts $title', ({ spans, count }) => {
  expect(requestsInARow(spans.map(([start, end]) => ({ start, end })))).toBe(count);
});
