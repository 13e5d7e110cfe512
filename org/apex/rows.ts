import type { Org } from '../org';
import type { Records, Row, Value } from '../records';

/**
 * An object that contains the org's records: the org itself, or the `Seed` that fills the org with demo data.
 */
export interface HasRecords {
  readonly records: Records;
}

export const rowOf = (org: HasRecords, object: string, id: Value) =>
  org.records.find(org.records.typeOrThrow(object), id);

/** Returns all records of an object whose field has the given value. */
export const rowsBy = (org: HasRecords, object: string, field: string, value: Value) =>
  org.records.rows(org.records.typeOrThrow(object)).filter((row) => row[field] === value);

/**
 * Whether an account is a point of sale. If not, it is a distributor, and the org has no sales figures for
 * it.
 */
export const isOutlet = (org: HasRecords, { RecordTypeId }: Row) =>
  rowOf(org, 'RecordType', RecordTypeId)?.['DeveloperName'] === 'KX_rt_pdv';

/** Replaces all lines of a record, such as the stops of a weekly route. Lines without an ID get a new one. */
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
