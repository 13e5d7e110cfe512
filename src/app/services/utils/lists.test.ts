import { groupBy, inBlocks, removeDuplicates, uniqueRecords } from './lists';

it('groupBy and removeDuplicates keep the order of the elements', () => {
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

it('uniqueRecords only removes records that have the ID of an earlier one', () => {
  const list = [
    { id: 'b', litres: 1 },
    { id: '' },
    { id: 'a' },
    { id: 'b', litres: 2 },
    { id: '' },
  ];
  expect(uniqueRecords(list, 'id')).toEqual(list.filter((_, index) => index !== 3));
});

it('inBlocks splits a list into blocks of a given size', () => {
  expect(inBlocks([1, 2, 3, 4, 5], 2)).toEqual([[1, 2], [3, 4], [5]]);
  expect(inBlocks([], 2)).toEqual([]);
});
