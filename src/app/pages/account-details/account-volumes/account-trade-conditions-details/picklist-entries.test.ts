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
])('Trade condition form: the controlling value "%s" allows %j', (values, allowed) => {
  expect(allowedEntries(values, packs, brands).map(({ value }) => value)).toEqual(allowed);
});

it('Trade condition form: offers joined values as one option only if the org has stored them', () => {
  expect(withJoinedOption('keg;can', packs)[0]).toMatchObject({
    value: 'keg;can',
    label: 'KEG, CAN',
  });
  expect(withJoinedOption('keg', packs)).toEqual(packs);
});
