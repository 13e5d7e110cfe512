import { convertDiscounts } from './discounts';
import { notFound, OrgError } from './errors';
import { objectTypes } from './schema';
import { addField, addressFields, type Field, type ObjectType } from './schema/define';

export type Value = string | number | boolean | null | Row;
export interface Row {
  [field: string]: Value;
}

/**
 * Returns the lookup field that belongs to a relation in a query, such as `RecordTypeId` for `RecordType`,
 * and `Cuenta__c` for `Cuenta__r`.
 */
export const lookupOf = (relation: string) =>
  /__r$/i.test(relation) ? relation.slice(0, -1) + 'c' : relation + 'Id';

export const relationOf = (lookup: string) =>
  /__c$/i.test(lookup) ? lookup.slice(0, -1) + 'r' : lookup.replace(/Id$/, '');

/**
 * Records of all objects, in the order of their creation. A change replaces a record by a new one instead of
 * modifying it, so that later pages of an earlier query still have the old values.
 */
export class Records {
  private readonly types = new Map<string, ObjectType>();
  private readonly tables = new Map<string, Map<string, Row>>();
  private lastId = 0;

  constructor() {
    for (const type of objectTypes()) this.addType(structuredClone(type));
  }

  type(name: string): ObjectType | undefined {
    return this.types.get(name.toLowerCase());
  }

  typeOrThrow(name: string): ObjectType {
    const type = this.type(name);
    if (!type)
      throw new OrgError(
        400,
        'INVALID_TYPE',
        `sObject type '${name}' is not supported. It must be in org/schema/ and in org/access.ts.`,
      );
    return type;
  }

  /** Returns the same records, but only of objects that users can read. */
  readable(): Records {
    const types = [...this.types].filter(([, { rights }]) => rights.includes('read'));
    return Object.create(this, { types: { value: new Map(types) } }) as Records;
  }

  /**
   * Returns the definition of an object, such as `Account`. Creates one if the org doesn't have the object,
   * because tests can add objects of their own.
   */
  typeOrCreate(name: string): ObjectType {
    return (
      this.type(name) ??
      this.addType({
        name,
        prefix: `z${this.types.size.toString(36)}`.padEnd(3, '0'),
        rights: 'create, read, edit, delete',
        fields: new Map(),
      })
    );
  }

  rows(type: ObjectType): Row[] {
    return [...this.table(type).values()];
  }

  /** Returns the record with this ID. Also accepts the short form, without the last three characters. */
  find(type: ObjectType, id: Value): Row | undefined {
    if (typeof id !== 'string') return undefined;
    return this.table(type).get(id) ?? this.table(type).get(id + idSuffix);
  }

  newId(type: ObjectType): string {
    return type.prefix + (++this.lastId).toString(36).toUpperCase().padStart(12, '0') + idSuffix;
  }

  put(type: ObjectType, row: Row): void {
    gatherAddress(row);
    if (type.name === 'Lum_obj_politicacomercial__c')
      convertDiscounts(row, this.rows(this.typeOrThrow('Lum_obj_matrizdescuento__c')));
    this.table(type).set(row['Id'] as string, row);
  }

  remove(type: ObjectType, id: string): void {
    if (!this.table(type).delete(id)) throw notFound();
  }

  replace(type: ObjectType, rows: Row[]): void {
    this.table(type).clear();
    for (const row of rows) this.put(type, row);
  }

  private addType(type: ObjectType): ObjectType {
    if (!type.fields.has('id')) addField(type, 'Id', 'text');
    this.types.set(type.name.toLowerCase(), type);
    this.tables.set(type.name, new Map());
    return type;
  }

  private table(type: ObjectType): Map<string, Row> {
    return this.tables.get(type.name)!;
  }
}

/** Last three characters of all IDs. In the real org, they are calculated from the others. */
const idSuffix = 'AAA';

/**
 * Returns the value of a field. The parts of the billing address, such as the city, can be read as separate
 * fields.
 */
export function read(row: Row, field: Field): Value {
  const part = addressFields[field.name];
  if (!part) return row[field.name] ?? null;
  const address = row['BillingAddress'] as Row | null;
  return address?.[part] ?? null;
}

/**
 * Moves separate address fields, such as the city, into the field `BillingAddress`, which stores the whole
 * address.
 */
function gatherAddress(row: Row): void {
  for (const [field, part] of Object.entries(addressFields)) {
    if (!(field in row)) continue;
    const address = (row['BillingAddress'] as Row | null) ?? emptyAddress;
    row['BillingAddress'] = { ...address, [part]: row[field] };
    delete row[field];
  }
}

export const emptyAddress: Row = {
  city: null,
  country: null,
  countryCode: null,
  geocodeAccuracy: null,
  latitude: null,
  longitude: null,
  postalCode: null,
  state: null,
  stateCode: null,
  street: null,
};
