/** A record as it appears in the org's JSON. */
export type Row = Record<string, unknown>;

/**
 * Converts the value in a row to the value of a field. If the row has no such key, the rule gets `undefined`.
 * If the rule returns `undefined`, the field is missing in the record and in every request body made from it.
 */
interface Rule<T> {
  (value: unknown): T;
  /** Key in the row, if it differs from the name of the field. */
  key?: string;
}

type Fields = Record<string, Rule<unknown>>;
type Values<F extends Fields> = { [Name in keyof F]: ReturnType<F[Name]> };

/** Creates a rule that replaces null and missing values with a default. */
export const withDefault =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value ?? initial) as T;

export const text = withDefault('');
export const flag = withDefault(false);
export const number = withDefault(0);
/** Rule for a number that the user can enter. Null until then, so that an entered 0 is recognized. */
export const amount = withDefault<number | null>(null);
/** Rules for numbers and flags that are an empty text if the org has no value. */
export const numberOrEmpty = withDefault<number | ''>('');
export const flagOrEmpty = withDefault<boolean | ''>('');
export const optional = withDefault<string | null>(null);

/** Creates a rule without a default: null stays null, and a missing field stays missing. */
export const unchanged =
  <T>(): Rule<T | null | undefined> =>
  (value) =>
    value as T | null | undefined;

/** Creates a rule that keeps a missing field missing, and applies the given rule to all other values. */
export const ifPresent =
  <T>(rule: Rule<T>): Rule<T | undefined> =>
  (value) =>
    value === undefined ? undefined : rule(value);

/** Creates a rule that replaces empty texts, false and 0 with the default, as well as missing values. */
export const withDefaultIfEmpty =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value || initial) as T;

/** Creates a rule for a record inside the record. The inner record exists even if the row has none. */
export const nested =
  <T>(type: new (row: Row) => T): Rule<T> =>
  (value) =>
    new type((value as Row | null) ?? {});

/** Creates a rule for a parent record with the requested fields. Without a parent, each of them is empty. */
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

/** Creates a rule for a field that only screens fill. Its value in a row is ignored. */
export const screenOnly =
  <T>(initial: T): Rule<T> =>
  () =>
    initial;

/** Creates a rule for a field that has another name in the org. */
export const from = <T>(key: string, rule: Rule<T>): Rule<T> =>
  Object.assign((value: unknown) => rule(value), { key });

/** Base class of all records, with their origin and the changes made on the tablet. */
export class SmartStore {
  declare _soupEntryId?: unknown;
  declare __sync_id__?: unknown;
  declare __local__: boolean;
  declare __locally_created__: boolean;
  declare __locally_updated__: boolean;
  declare __locally_deleted__: boolean;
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

/** Creates a record class from a table that lists each field with the rule that fills it. */
export function recordOf<F extends Fields>(fields: F) {
  const entries = Object.entries(fields);
  class TableRecord extends SmartStore {
    /** Names of all fields in the table, including those that can be missing in a record. */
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

/** Original values of each copy made by `copyOf`. */
const originals = new WeakMap<object, object>();

/**
 * Returns a copy that a form can edit. When the copy is saved, only the changed fields are sent. The
 * constructor can't be used for this, because some fields have other names in the org's rows.
 */
export function copyOf<T extends object>(record: T): T {
  const copy = Object.assign(Object.create(Object.getPrototypeOf(record) as object) as T, record);
  originals.set(copy, { ...(originalOf(record) ?? record) });
  return copy;
}

/**
 * Returns the original values of a copy, or undefined for any other record. After a save, the caller adds the
 * accepted changes to them.
 */
export const originalOf = <T extends object>(record: T) => originals.get(record) as T | undefined;

function fill(record: object, fields: [name: string, rule: Rule<unknown>][], row: Row): void {
  for (const [name, rule] of fields) {
    const value = rule(row[rule.key ?? name]);
    if (value !== undefined) (record as Row)[name] = value;
  }
}
