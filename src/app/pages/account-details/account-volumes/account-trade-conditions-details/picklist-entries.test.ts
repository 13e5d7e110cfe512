import { allowedEntries, withJoinedOption } from './picklist-entries';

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

it('Trade condition form: adds an option for a stored value that consists of several ones, such as "keg;can"', () => {
  expect(withJoinedOption('keg;can', packs)[0]).toMatchObject({
    value: 'keg;can',
    label: 'KEG, CAN',
  });
  expect(withJoinedOption('keg', packs)).toEqual(packs);
});
