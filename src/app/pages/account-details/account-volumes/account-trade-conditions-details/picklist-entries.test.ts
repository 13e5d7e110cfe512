import { allowedEntries, withStoredValue } from './picklist-entries';

const entry = (value: string, validFor = '') => ({ value, label: value.toUpperCase(), validFor });
const packs = [entry('keg'), entry('can'), entry('glass')];
const brands = [entry('kegs', 'gA=='), entry('cans', 'QA=='), entry('all', '4A=='), entry('none')];

it.each([
  ['keg', ['kegs', 'all']],
  ['keg;can', ['kegs', 'cans', 'all']],
  ['glass', ['all']],
  ['unknown', []],
  ['', ['kegs', 'cans', 'all', 'none']],
])('Trade condition form: the selected pack "%s" allows the brands %j', (values, allowed) => {
  expect(allowedEntries(values, packs, brands).map(({ value }) => value)).toEqual(allowed);
});

it.each([
  ['keg;can', 'KEG, CAN'],
  ['barrel', 'barrel'],
  ['keg', undefined],
  ['', undefined],
])(
  'Trade condition form: the stored pack "%s" needs an additional option with the label %s',
  (value, label) => {
    const added = label ? [{ value, label, validFor: '' }] : [];
    expect(withStoredValue(value, packs)).toEqual([...added, ...packs]);
  },
);
