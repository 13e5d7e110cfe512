import { dependentFields } from '../constants/dependent-fields';

/** A record in the org's JSON format. */
export type Row = Record<string, unknown>;

/**
 * Rule that converts a value from the org to the value of a record's field. The value is `undefined` if the
 * org has not sent the field. If the rule returns `undefined`, the record doesn't get the field, and requests
 * that save the record don't contain it.
 */
interface Rule<T> {
  (value: unknown): T;
  /** Name of the field in the org, if it differs from the name in the record. */
  key?: string;
}

type Fields = Record<string, Rule<unknown>>;
type Values<F extends Fields> = { [Name in keyof F]: ReturnType<F[Name]> };

/** Creates a rule that replaces null and missing values with a default value. */
export const withDefault =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value ?? initial) as T;

export const text = withDefault('');
export const flag = withDefault(false);
export const number = withDefault(0);
/** Rule for a number that the user enters. An empty field is null, which is different from an entered 0. */
export const amount = withDefault<number | null>(null);
/** Rule for a number. If the org has no value, the field is an empty text. */
export const numberOrEmpty = withDefault<number | ''>('');
/** Rule for a flag. If the org has no value, the field is an empty text. */
export const flagOrEmpty = withDefault<boolean | ''>('');
export const optional = withDefault<string | null>(null);

/**
 * Creates a rule that changes nothing: null stays null, and the record lacks fields that the org has not
 * sent.
 */
export const unchanged =
  <T>(): Rule<T | null | undefined> =>
  (value) =>
    value as T | null | undefined;

/**
 * Creates a rule that applies the given rule if the org has sent the field. Otherwise, the record lacks the
 * field.
 */
export const ifPresent =
  <T>(rule: Rule<T>): Rule<T | undefined> =>
  (value) =>
    value === undefined ? undefined : rule(value);

/** Creates a rule that replaces null, missing values, empty texts, false and 0 with a default value. */
export const withDefaultIfEmpty =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value || initial) as T;

/**
 * Creates a rule for a record inside another one, such as the address of an account. If the org has sent no
 * inner record, the rule creates an empty one.
 */
export const nested =
  <T>(type: new (row: Row) => T): Rule<T> =>
  (value) =>
    new type((value as Row | null) ?? {});

/**
 * Creates a rule for some fields of a related record, such as the name of a discount's distributor. If there
 * is no related record, each of the fields gets the given empty value.
 */
export const relation =
  <Name extends string, Empty extends '' | null>(
    empty: Empty,
    ...fields: Name[]
  ): Rule<Record<Name, string | Empty>> =>
  (value) =>
    (value || Object.fromEntries(fields.map((field) => [field, empty]))) as Record<
      Name,
      string | Empty
    >;

/** Creates a rule for a field that only screens fill. Ignores values from the org. */
export const screenOnly =
  <T>(initial: T): Rule<T> =>
  () =>
    initial;

/** Creates a rule for a field that has another name in the org than in the record. */
export const from = <T>(key: string, rule: Rule<T>): Rule<T> =>
  Object.assign((value: unknown) => rule(value), { key });

/**
 * Base class of all records. Its fields say which org object the record belongs to, and whether the user has
 * changed it on the tablet.
 */
export class SmartStore {
  declare _soupEntryId?: unknown;
  declare __sync_id__?: unknown;
  declare __local__: boolean;
  declare __locally_created__: boolean;
  declare __locally_updated__: boolean;
  declare __locally_deleted__: boolean;
  /** Names of the fields whose latest change the org has rejected. */
  declare __rejected_fields__?: string[];
  declare attributes?: { type: string; url?: string };
  /** Local time of the last change made on the tablet. */
  declare fechaCreacion?: string;

  constructor(row: Row = {}) {
    fill(this, baseFields, row);
  }
}

const baseFields = Object.entries({
  _soupEntryId: unchanged(),
  __sync_id__: unchanged(),
  __local__: flag,
  __locally_created__: flag,
  __locally_updated__: flag,
  __locally_deleted__: flag,
  attributes: unchanged(),
  fechaCreacion: unchanged(),
});

/** Creates a record class from a table that has a rule for each field. */
export function recordOf<F extends Fields>(fields: F) {
  const entries = Object.entries(fields);
  class TableRecord extends SmartStore {
    /** Names of all fields in the table. Some records may lack some of these fields. */
    static readonly fieldNames = Object.keys(fields) as (keyof F)[];

    constructor(row: Row = {}) {
      super(row);
      fill(this, entries, row);
    }
  }
  return TableRecord as unknown as {
    new (row?: Row): SmartStore & Values<F>;
    readonly fieldNames: readonly (keyof F)[];
  };
}

/** Original values of the copies that `copyOf` has made. */
const originals = new WeakMap<object, object>();

/**
 * Returns a copy of a record for a form. When the form saves the copy, only changed fields are sent. Don't
 * copy records with their constructor: it expects the org's field names, some of which differ.
 */
export function copyOf<T extends object>(record: T): T {
  const copy = Object.assign(Object.create(Object.getPrototypeOf(record) as object) as T, record);
  originals.set(copy, { ...(originalOf(record) ?? record) });
  return copy;
}

/**
 * Returns the original values of a copy that `copyOf` has made, or undefined for any other record. After a
 * save, the caller has to add the saved changes to these values.
 */
export const originalOf = <T extends object>(record: T) => originals.get(record) as T | undefined;

/**
 * Updates a copy after its record was refreshed. Keeps values of the user that the org doesn't have yet. If the user has
 * changed the start of a period, for example, its end stays too: a colleague's new end may be before that start, and
 * the user has to be told when they save.
 */
export function refreshCopy<T extends object>(copy: T, record: T): void {
  const [values, original, current] = [copy, originalOf(copy)!, record] as Row[];
  const isUnsaved = (name: string) =>
    [original, current].every((other) => (values[name] ?? '') !== (other[name] ?? ''));
  const periods = Object.values(dependentFields);
  for (const name of Object.keys(current)) {
    const fields = periods.find((period) => period.includes(name)) ?? [name];
    if (!fields.some(isUnsaved)) values[name] = original[name] = current[name];
  }
}

/** Makes a copy an ordinary record. Call this if the copy of a new record is added to a store. */
export const endCopy = (copy: object) => originals.delete(copy);

function fill(record: object, fields: [name: string, rule: Rule<unknown>][], row: Row): void {
  for (const [name, rule] of fields) {
    const value = rule(row[rule.key ?? name]);
    if (value !== undefined) (record as Row)[name] = value;
  }
}
