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
  'For the expense type "%s", the user can select the concepts %j in a new expense, and %j in the filter',
  (type, newExpenseConcepts, filterConcepts) => {
    expect(conceptsOfType(concepts, type, true)).toEqual(newExpenseConcepts);
    expect(conceptsOfType(concepts, type, false)).toEqual(filterConcepts);
  },
);

it('The user cannot select a concept of an expense type if the picklist of the org does not contain it', () => {
  expect(conceptsOfType([0, 1], '4', true)).toEqual([]);
});
