import type { PicklistEntry } from '../../models/picklist';
import {
  getDependentElements,
  getDependentElements2,
  getLabelByMultiPicklistValue,
  getLabelByPicklistLabel,
  getLabelByPicklistValue,
  getValueByPicklistLabel,
  labelsOrValues,
} from './picklists';

const entry = (value: string, validFor: string | null = null): PicklistEntry => ({
  value,
  label: `Label ${value}`,
  validFor,
});
/** Returns a bitmap in which the bits at these positions are set. */
const bits = (...positions: number[]) => {
  const bytes = [0, 0];
  for (const position of positions) bytes[position >> 3] += 2 ** (7 - (position % 8));
  return btoa(String.fromCharCode(...bytes));
};

describe('Dependent picklist', () => {
  const controlling = [...'0123456789'].map((value) => entry(value));
  const dependent = [
    entry('first', bits(0)),
    entry('tenth', bits(9)),
    entry('both', bits(0, 9)),
    entry('short', btoa('\xff')),
    entry('none'),
  ];

  it('offers only entries whose bitmap allows the value that is selected in the controlling picklist', () => {
    const allowed = (value: string) =>
      getDependentElements(controlling, value, dependent).map((element) => element.value);
    expect(allowed('0')).toEqual(['first', 'both', 'short']);
    expect(allowed('9')).toEqual(['tenth', 'both']);
    expect(allowed('missing')).toEqual([]);
    const twice = [entry('a'), entry('b'), entry('a')];
    expect(getDependentElements(twice, 'a', [entry('last', bits(2))])).toEqual([]);
  });

  it('finds the category of an objective, and takes the last one in the list if several categories allow the objective', () => {
    const { categoria, objetivo } = getDependentElements2(controlling, '9', dependent);
    expect([categoria.value, objetivo.value]).toEqual(['both', '9']);
    expect(getDependentElements2(controlling, '5', dependent.slice(0, 3)).objetivo.label).toBe('');
  });
});

it('Picklists: labels are found by value, and values by label', () => {
  const entries = ['a', 'b', 'c'].map((value) => entry(value));
  expect(getLabelByPicklistValue('b', entries)).toBe('Label b');
  expect(getLabelByPicklistValue('B', entries)).toBe('');
  expect(getValueByPicklistLabel('Label b', entries)).toBe('b');
  expect(getLabelByMultiPicklistValue('c;missing;a', entries)).toBe('Label c, Label a');
  expect(labelsOrValues('c;missing;a', entries)).toBe('Label c, missing, Label a');
  expect(labelsOrValues('c;a', [])).toBe('');
  expect(
    ['LABEL B', 'missing', ''].map((label) => getLabelByPicklistLabel(label, entries)),
  ).toEqual(['b', 'false', '']);
});
