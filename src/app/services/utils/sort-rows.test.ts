import { sortRows } from './sort-rows';

const rows = [
  { id: 1, plan: 'b', sum: 9 },
  { id: 2, plan: '', sum: 10 },
  { id: 3, plan: 'a', sum: 9 },
  { id: 4, plan: 'B', sum: null },
];

it.each([
  ['plan', false, [2, 4, 3, 1]],
  ['plan', true, [1, 3, 4, 2]],
  ['sum', false, [1, 3, 2, 4]],
  ['sum', true, [4, 2, 1, 3]],
] as const)('sortRows sorts rows by %s (descending: %s)', (by, descending, ids) => {
  expect(sortRows(rows, { by, descending }).map(({ id }) => id)).toEqual(ids);
  expect(rows[0].id).toBe(1);
});
