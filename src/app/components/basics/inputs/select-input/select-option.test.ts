import { selectableOptions, type SelectOption } from './select-option';

it('Drop-down list: contains an inactive option only if it is already selected', () => {
  const fronts: SelectOption[] = [
    { value: 'KM', label: 'Km Cero' },
    { value: 'XX', label: 'Antiguo', active: false },
  ];
  const offeredValues = (selectedValue: string) =>
    selectableOptions(fronts, selectedValue).map(({ value }) => value);
  expect(offeredValues('KM')).toEqual(['KM']);
  expect(offeredValues('XX')).toEqual(['KM', 'XX']);
});
