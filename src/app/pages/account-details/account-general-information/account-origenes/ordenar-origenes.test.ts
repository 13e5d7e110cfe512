import { ordenarOrigenes, ordenarPrimeroOrigenesConMovimiento } from './ordenar-origenes';

/**
 * Creates origins from a list of their types and the years of their last movements. "A 2021, B" means an
 * origin of type A with a movement in 2021, and one of type B without any. Each name ends with a number,
 * because two entries can be equal.
 */
const origins = (list: string) =>
  list.split(', ').map((entry, index) => {
    const [type, date] = entry.split(' ');
    return {
      Name: `${entry}#${index}`,
      KX_fld_tipo__c: type === '-' ? (index % 2 ? null : undefined) : type,
      KX_fld_dnFechaUltMovimiento__c: date ?? (index % 2 ? '' : null),
    };
  });
const names = (list: { Name?: string | null }[]) => list.map(({ Name }) => Name).join(', ');

it.each([
  ['A 2021, A 2022, B, A', 'A 2022#1, B#2, A 2021#0, A#3'],
  // Types are sorted by character code and are case-sensitive. Origins without a type ("-") count as one
  // type, which comes last.
  ['-, b 2020, B, -, ñ, Z', 'B#2, Z#5, b 2020#1, ñ#4, -#0, -#3'],
  [
    '-, - 2020, A 2019, B 2020, B 2020, A 2020',
    'A 2020#5, B 2020#3, - 2020#1, B 2020#4, A 2019#2, -#0',
  ],
  // If no origin of a type has a movement, the first one in the org's response counts as the latest.
  ['B, A, B, A', 'A#1, B#0, A#3, B#2'],
])(
  'Origins of a point of sale: the latest origin of each type is listed before all others (%s)',
  (list, expected) => {
    expect(names(ordenarOrigenes(origins(list)))).toBe(expected);
  },
);

it('Origins of a point of sale: origins with a last movement are listed before origins without one', () => {
  const unsorted = origins('B, A, C 2021, B 2022, - 2022, A 2022');
  expect(names(ordenarPrimeroOrigenesConMovimiento(unsorted))).toBe(
    'A 2022#5, B 2022#3, - 2022#4, C 2021#2, A#1, B#0',
  );
});
