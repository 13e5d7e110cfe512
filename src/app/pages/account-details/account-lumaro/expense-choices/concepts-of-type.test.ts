import { conceptsOfType } from './concepts-of-type';

const concepts = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];

it.each([
  ['1', [0, 1, 2, 3, 4, 5, 7], [0, 1, 2, 3, 4, 5, 6, 7]],
  ['2', [8, 9, 10, 11], [8, 9, 10, 11]],
  ['3', [6, 8, 9, 10, 11], [8, 9, 10, 11]],
  ['4', [10], [10]],
  ['5', [], []],
  ['', [], []],
])(
  'Expense type "%s" has the expense concepts %j in a new expense, and %j in the filter',
  (type, newExpenseConcepts, filterConcepts) => {
    expect(conceptsOfType(concepts, type, true)).toEqual(newExpenseConcepts);
    expect(conceptsOfType(concepts, type, false)).toEqual(filterConcepts);
  },
);

it('Expense types have only the expense concepts that the picklist contains', () => {
  expect(conceptsOfType([0, 1], '4', true)).toEqual([]);
});
