import { selectableOptions, type SelectOption } from './select-option';

it('Select field: offers an inactive value only if it is already selected', () => {
  const fronts: SelectOption[] = [
    { value: 'KM', label: 'Km Cero' },
    { value: 'XX', label: 'Antiguo', active: false },
  ];
  const offered = (chosen: string) => selectableOptions(fronts, chosen).map(({ value }) => value);
  expect(offered('KM')).toEqual(['KM']);
  expect(offered('XX')).toEqual(['KM', 'XX']);
});
