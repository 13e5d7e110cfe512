/*
 * Checks the account filters at two levels: first the comparison of one value with one filter,
 * then the selection from whole lists of accounts. The lists are built so that each account that
 * is left out fails for a particular reason.
 */
import type { AccountFacts } from '../../models/account-facts';
import { noAccountFilters } from '../../models/account-filters';
import { filterByFields, filterByFlags, validationField } from './account-filters';

// Case and the accent of "é" are ignored, but "ñ" and "n" stay different letters. A filter of
// spaces is not an empty filter: it rejects an empty value, yet accepts "Bar".
it.each([
  ['Bar Madroño', 'mad', true],
  ['CAFÉ CENTRAL', 'cafe', true],
  ['NUNEZ', 'nuñez', false],
  ['', 'mad', false],
  ['', '', true],
  ['', '   ', false],
  ['Bar', '   ', true],
  ['', 'Sin canal', true],
  ['CH1', 'Sin canal', false],
  ['', 'Sin perfil', true],
])('Account filters: value "%s" passes the filter "%s": %s', (value, filter, expected) =>
  expect(validationField(value, filter)).toBe(expected),
);

describe('Account filters', () => {
  // Creates an account with only the fields that these filters need, hence the type assertion.
  const account = (fields: Partial<AccountFacts>) =>
    ({
      baja: false,
      desarrollo: false,
      fechaAlta: '',
      canal: '',
      postal: '',
      ...fields,
    }) as AccountFacts;

  it('keep only accounts that match all texts and codes, such as the postcode and channel', () => {
    const accounts = [
      account({ canal: 'CH1', postal: '28013' }),
      account({ canal: 'CH1', postal: '08001' }),
      account({ postal: '28013' }),
    ];
    const filters = { ...noAccountFilters(), canal: 'CH1', codigoPostal: '28' };
    // The second account fails because "08001" doesn't contain "28", and the third because it has
    // no channel.
    expect(filterByFields(accounts, filters)).toEqual([accounts[0]]);
    expect(filterByFields(accounts, noAccountFilters())).toEqual(accounts);
  });

  it('keep only accounts that have the selected flags and were registered on the given day or later', () => {
    const accounts = [
      account({ baja: true, fechaAlta: '2023-03-16' }),
      account({ fechaAlta: '2023-03-15' }),
      account({ fechaAlta: '2023-03-14' }),
      account({ desarrollo: true, fechaAlta: '2023-03-15' }),
      account({}),
    ];
    // Returns positions in `accounts`, which are easier to compare than whole accounts.
    const matchingIndexes = (filters: object) =>
      filterByFlags(accounts, { ...noAccountFilters(), ...filters }).map((match) =>
        accounts.indexOf(match),
      );
    // Account 0 is marked for closing, account 2 was registered a day too early and account 4 has
    // no date. Accounts 1 and 3 pass although the filter says 18:20, because only the day counts.
    expect(matchingIndexes({ checkBloqueado: 'No', fechaAlta: '2023-03-15T18:20:00' })).toEqual([
      1, 3,
    ]);
    expect(matchingIndexes({ checkBloqueado: 'Si' })).toEqual([0]);
    expect(matchingIndexes({ checkDesBotella: 'Si' })).toEqual([3]);
    expect(matchingIndexes({ checkBloqueado: 'Todos' })).toHaveLength(5);
  });
});
