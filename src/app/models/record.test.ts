/*
 * Checks how classes built with `recordOf` turn raw values from the org into fields. `Sample` has
 * a field for each conversion rule, and most tests build one from a plain object and compare its
 * JSON form with the expected values. A last test applies the same checks to the real `Account`
 * class.
 */
import { Account } from './account';
import {
  unchanged,
  flag,
  from,
  ifPresent,
  nested,
  number,
  optional,
  recordOf,
  screenOnly,
  SmartStore,
  text,
  withDefaultIfEmpty,
} from './record';

class Address extends recordOf({ city: text }) {}

/** Record with one field for each rule in record.ts. */
class Sample extends recordOf({
  text,
  flag,
  number,
  optional,
  asGiven: unchanged<number>(),
  ifPresent: ifPresent(text),
  unlessEmpty: withDefaultIfEmpty<string | null>(null),
  renamed: from('org_name', text),
  nested: nested(Address),
  screenOnly: screenOnly(false),
}) {}

/**
 * Nested records carry these flags too, so the expected value of `nested` repeats them.
 */
const flags = {
  __local__: false,
  __locally_created__: false,
  __locally_updated__: false,
  __locally_deleted__: false,
};
/**
 * The round trip through JSON drops keys whose value is undefined, so a field without a default is
 * missing from the result.
 */
const json = (record: object) => JSON.parse(JSON.stringify(record)) as Record<string, unknown>;

describe('Record class', () => {
  it('fills an empty record with default values, and omits fields without a default', () => {
    expect(json(new Sample({}))).toEqual({
      ...flags,
      text: '',
      flag: false,
      number: 0,
      optional: null,
      unlessEmpty: null,
      renamed: '',
      nested: { ...flags, city: '' },
      screenOnly: false,
    });
  });

  // The rows separate null from other falsy values: `text` turns null into '' but keeps 0, whereas
  // `unlessEmpty` also replaces '' and false with null.
  it.each([
    ['text', null, ''],
    ['text', 0, 0],
    ['flag', null, false],
    ['number', null, 0],
    ['optional', '2026-01-02', '2026-01-02'],
    ['asGiven', null, null],
    ['asGiven', 2.5, 2.5],
    ['ifPresent', null, ''],
    ['ifPresent', 'a', 'a'],
    ['unlessEmpty', '', null],
    ['unlessEmpty', false, null],
    ['unlessEmpty', '1', '1'],
    ['screenOnly', true, false],
  ])('the field "%s" converts the org\'s value %j to %j', (field, value, expected) => {
    expect(json(new Sample({ [field]: value }))[field]).toEqual(expected);
  });

  it('reads a field that has another name in the org, and ignores unknown fields', () => {
    const record = new Sample({ org_name: 'a', renamed: 'b', nested: { city: 'Reus' }, other: 1 });
    expect(record.renamed).toBe('a');
    expect(record.nested.city).toBe('Reus');
    expect(record).not.toHaveProperty('org_name');
    expect(record).not.toHaveProperty('other');
  });

  // `fechaCreacion` isn't declared in `Sample`, yet it has to survive the copy like the flags, or
  // `toEqual` fails.
  it('copies the flags that mark a record as changed on the tablet', () => {
    const record = new Sample({ text: 'a' });
    Object.assign(record, { __local__: true, fechaCreacion: '2026-01-02T03:04:05' });
    expect(new Sample(json(record))).toEqual(record);
    expect(new Sample(json(record))).toBeInstanceOf(SmartStore);
  });
});

it('Account: has an empty address and no OwnerId if the org has sent neither an address nor an owner', () => {
  const account = new Account({ BillingAddress: null, KX_fld_tasadeFuga__c: null });
  expect(account.BillingAddress.postalCode).toBe('');
  expect(account.KX_fld_tasadeFuga__c).toBeNull();
  expect(json(account)).not.toHaveProperty('OwnerId');
});
