import type { Org } from '../org';
import type { Row, Value } from '../records';

export const rowOf = (org: Org, object: string, id: Value) =>
  org.records.find(org.records.typeOrRefuse(object), id);

/** The rows whose field holds that value. */
export const rowsBy = (org: Org, object: string, field: string, value: Value) =>
  org.records.rows(org.records.typeOrRefuse(object)).filter((row) => row[field] === value);

/** Puts lines in the place of those that belong to the owner. A line without an id is a new one. */
export function putLines(org: Org, object: string, owner: string, id: string, lines: Row[]): void {
  const type = org.records.typeOrRefuse(object);
  for (const { Id } of rowsBy(org, object, owner, id)) org.records.remove(type, Id as string);
  for (const line of lines)
    org.records.put(type, { ...line, [owner]: id, Id: line['Id'] || org.records.newId(type) });
}
