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
  ['consists of several packs', 'keg;can', packs, ['KEG, CAN']],
  ['is no longer in the picklist', 'barrel', packs, ['barrel']],
  ['is the only one', 'keg', [], ['KEG']],
  ['does not fit the other selections', 'keg', packs.slice(1), []],
  ['is empty', '', packs, []],
])(
  'Trade condition form: adds an option for a stored value only if the user can keep it (the value %s)',
  (_, value, options, added) => {
    const labels = withStoredValue(value, packs, options).map(({ label }) => label);
    expect(labels).toEqual([...added, ...options.map(({ label }) => label)]);
  },
);
