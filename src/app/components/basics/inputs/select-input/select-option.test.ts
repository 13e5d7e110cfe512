import { onOffer, type SelectOption } from './select-option';

it('offers a value that the org takes no more only where it was chosen before', () => {
  const fronts: SelectOption[] = [
    { value: 'KM', label: 'Km Cero' },
    { value: 'XX', label: 'Antiguo', active: false },
  ];
  const offered = (chosen: string) => onOffer(fronts, chosen).map(({ value }) => value);
  expect(offered('KM')).toEqual(['KM']);
  expect(offered('XX')).toEqual(['KM', 'XX']);
});
