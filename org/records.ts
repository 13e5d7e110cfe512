import { workOutDiscounts } from './discounts';
import { notFound, OrgError } from './errors';
import { objectTypes } from './schema';
import { addField, addressFields, type Field, type ObjectType } from './schema/define';

export type Value = string | number | boolean | null | Row;
export interface Row {
  [field: string]: Value;
}

/** A relation's name and the lookup behind it: `RecordType` of `RecordTypeId`, `Cuenta__r` of `Cuenta__c`. */
export const lookupOf = (relation: string) =>
  /__r$/i.test(relation) ? relation.slice(0, -1) + 'c' : relation + 'Id';

export const relationOf = (lookup: string) =>
  /__c$/i.test(lookup) ? lookup.slice(0, -1) + 'r' : lookup.replace(/Id$/, '');

/**
 * The rows of every object, in the order in which they came. A changed row is a new object, so that
 * an answer that is still being fetched page by page keeps what it found.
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

  typeOrRefuse(name: string): ObjectType {
    const type = this.type(name);
    if (!type) throw new OrgError(400, 'INVALID_TYPE', `sObject type '${name}' is not supported.`);
    return type;
  }

  /** For rows given by a test: an object or field that the org lacks is made. */
  typeOrNew(name: string): ObjectType {
    return (
      this.type(name) ??
      this.addType({
        name,
        prefix: `z${this.types.size.toString(36)}`.padEnd(3, '0'),
        fields: new Map(),
      })
    );
  }

  rows(type: ObjectType): Row[] {
    return [...this.table(type).values()];
  }

  find(type: ObjectType, id: Value): Row | undefined {
    return typeof id === 'string' ? this.table(type).get(id) : undefined;
  }

  newId(type: ObjectType): string {
    return type.prefix + (++this.lastId).toString(36).toUpperCase().padStart(12, '0') + 'AAA';
  }

  put(type: ObjectType, row: Row): void {
    gatherAddress(row);
    if (type.name === 'Lum_obj_politicacomercial__c')
      workOutDiscounts(row, this.rows(this.typeOrRefuse('Lum_obj_matrizdescuento__c')));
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

/** Reads a field of a row; the parts of the billing address are fields of their own as well. */
export function read(row: Row, field: Field): Value {
  const part = addressFields[field.name];
  if (!part) return row[field.name] ?? null;
  const address = row['BillingAddress'] as Row | null;
  return address?.[part] ?? null;
}

/** The address is kept as one record, whichever way it was given. */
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
