import type { Org } from '../org';
import type { Records, Row, Value } from '../records';

/** What has rows: the org, or what fills it. */
export interface Held {
  readonly records: Records;
}

export const rowOf = (org: Held, object: string, id: Value) =>
  org.records.find(org.records.typeOrRefuse(object), id);

/** The rows whose field holds that value. */
export const rowsBy = (org: Held, object: string, field: string, value: Value) =>
  org.records.rows(org.records.typeOrRefuse(object)).filter((row) => row[field] === value);

/** Distributors buy nothing, and have neither an assortment nor anything to show. */
export const isOutlet = (org: Held, { RecordTypeId }: Row) =>
  rowOf(org, 'RecordType', RecordTypeId)?.['DeveloperName'] === 'KX_rt_pdv';

/** Puts lines in the place of those that belong to the owner. A line without an id is a new one. */
export function putLines(org: Org, object: string, owner: string, id: string, lines: Row[]): void {
  const type = org.records.typeOrRefuse(object);
  for (const { Id } of rowsBy(org, object, owner, id)) org.records.remove(type, Id as string);
  for (const line of lines)
    org.records.put(type, { ...line, [owner]: id, Id: line['Id'] || org.records.newId(type) });
}
