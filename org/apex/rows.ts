import type { Org } from '../org';
import type { Records, Row, Value } from '../records';

/** Object with records: the org, or the `Seed` that fills it with demo data. */
export interface HasRecords {
  readonly records: Records;
}

export const rowOf = (org: HasRecords, object: string, id: Value) =>
  org.records.find(org.records.typeOrThrow(object), id);

/** Returns the rows whose field has the given value. */
export const rowsBy = (org: HasRecords, object: string, field: string, value: Value) =>
  org.records.rows(org.records.typeOrThrow(object)).filter((row) => row[field] === value);

/** Whether an account is a point of sale. Distributors have no sales, assortment or visibility elements. */
export const isOutlet = (org: HasRecords, { RecordTypeId }: Row) =>
  rowOf(org, 'RecordType', RecordTypeId)?.['DeveloperName'] === 'KX_rt_pdv';

/** Replaces all lines that belong to a record. Lines without an ID get a new one. */
export function putLines(
  org: Org,
  object: string,
  ownerField: string,
  id: string,
  lines: Row[],
): void {
  const type = org.records.typeOrThrow(object);
  for (const { Id } of rowsBy(org, object, ownerField, id)) org.records.remove(type, Id as string);
  for (const line of lines)
    org.records.put(type, { ...line, [ownerField]: id, Id: line['Id'] || org.records.newId(type) });
}
