import { groupBy, removeDuplicates } from './lists';

it('groups a list and keeps its order', () => {
  const list = [
    { brand: 'A', litres: 1 },
    { brand: 'B', litres: 2 },
    { brand: 'A', litres: 3 },
  ];
  expect([...groupBy(list, 'brand')]).toEqual([
    ['A', [list[0], list[2]]],
    ['B', [list[1]]],
  ]);
  expect(removeDuplicates(list, 'brand')).toEqual(list.slice(0, 2));
});
