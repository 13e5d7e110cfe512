/** A row as the org's JSON gives it. */
export type Row = Record<string, unknown>;

/**
 * Tells what a field holds when a row gives it this value. `undefined` stands for a key that is not
 * there: a field that gets it stays absent, and is then absent from every body made of the record.
 */
interface Rule<T> {
  (value: unknown): T;
  /** The row's key, where it is not the field's own name. */
  key?: string;
}

type Fields = Record<string, Rule<unknown>>;
type Values<F extends Fields> = { [Name in keyof F]: ReturnType<F[Name]> };

/** Null or absent: the default. */
export const otherwise =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value ?? initial) as T;

export const text = otherwise('');
export const flag = otherwise(false);
export const number = otherwise(0);
/** A number that the user may give: null until he has, so that a typed 0 is one. */
export const amount = otherwise<number | null>(null);
/** Numbers and marks that are an empty text while the org holds none. */
export const numberOrEmpty = otherwise<number | ''>('');
export const flagOrEmpty = otherwise<boolean | ''>('');
export const optional = otherwise<string | null>(null);

/** No default: null stays null, absent stays absent. */
export const asGiven =
  <T>(): Rule<T | null | undefined> =>
  (value) =>
    value as T | null | undefined;

/** Null follows the rule, absent stays absent. */
export const ifPresent =
  <T>(rule: Rule<T>): Rule<T | undefined> =>
  (value) =>
    value === undefined ? undefined : rule(value);

/** Empty texts, false and 0 give the default too. */
export const unlessEmpty =
  <T>(initial: T): Rule<T> =>
  (value) =>
    (value || initial) as T;

/** A record of its own inside the record; it is there even when the row has none. */
export const nested =
  <T>(type: new (row: Row) => T): Rule<T> =>
  (value) =>
    new type((value as Row | null) ?? {});

/** A parent record with the fields that were asked for. Without a parent, each of them is empty. */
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

/** Not read from rows: the screens' own. */
export const screenOnly =
  <T>(initial: T): Rule<T> =>
  () =>
    initial;

export const from = <T>(key: string, rule: Rule<T>): Rule<T> =>
  Object.assign((value: unknown) => rule(value), { key });

/** Base of every record: where it comes from and what was changed on the tablet. */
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
  _soupEntryId: asGiven(),
  __sync_id__: asGiven(),
  __local__: flag,
  __locally_created__: flag,
  __locally_updated__: flag,
  __locally_deleted__: flag,
  attributes: asGiven(),
  fechaCreacion: asGiven(),
});

/** Makes a record class of a table that names each field once, with the rule that fills it. */
export function recordOf<F extends Fields>(fields: F) {
  const entries = Object.entries(fields);
  class TableRecord extends SmartStore {
    /** Every field of the table, those too that a record lacks. */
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

/** Of each copy, the record as it was when the copy was made. */
const originals = new WeakMap<object, object>();

/**
 * For a form, which edits a copy: a save then sends what was changed in it. (The constructor reads rows of the org,
 * where some keys have other names.)
 */
export function copyOf<T extends object>(record: T): T {
  const copy = Object.assign(Object.create(Object.getPrototypeOf(record) as object) as T, record);
  originals.set(copy, { ...(originalOf(record) ?? record) });
  return copy;
}

/** Nothing unless the record is a copy. Whoever saves it writes there what the org has accepted. */
export const originalOf = <T extends object>(record: T) => originals.get(record) as T | undefined;

function fill(record: object, fields: [name: string, rule: Rule<unknown>][], row: Row): void {
  for (const [name, rule] of fields) {
    const value = rule(row[rule.key ?? name]);
    if (value !== undefined) (record as Row)[name] = value;
  }
}
