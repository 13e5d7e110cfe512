import type { Data } from './data';
import type { Org, RouteLines } from './org';
import { lookupOf, read, type Row } from './records';
import {
  addField,
  choice,
  type Choice,
  type Field,
  type Kind,
  type ObjectType,
} from './schema/define';
import { toStoredValue } from './writes';

/** Changes that a test or a demonstration can make to the simulated org. */
export interface Steering {
  /** Initial data with which the org starts again. Discards all earlier data and settings. */
  data?: Data;
  records?: Record<string, Record<string, unknown>[]>;
  /** Field values to set in every record of an object, as if a colleague had changed them. */
  changes?: Record<string, Record<string, unknown>>;
  picklists?: Record<string, Record<string, Partial<Choice>[]>>;
  /** Fields that are hidden from all users, as if the org's administrator had changed the permissions. */
  hidden?: Record<string, string[]>;
  pageSize?: Record<string, number>;
  routeLines?: RouteLines;
  answers?: Rule[];
  /** Whether to send the responses that rules hold back. */
  release?: boolean;
  revokeTokens?: boolean;
  /** Whether to revoke the tokens of the trade-marketing service. */
  revokeTradeTokens?: boolean;
}

export function steer(org: Org, settings: Steering): void {
  if (settings.records) replaceRecords(org, settings.records);
  for (const [object, fields] of Object.entries(settings.changes ?? {}))
    changeRecords(org, object, fields);
  for (const [object, fields] of Object.entries(settings.picklists ?? {})) {
    const type = org.records.typeOrCreate(object);
    for (const [name, entries] of Object.entries(fields)) {
      const field = type.fields.get(name.toLowerCase()) ?? addField(type, name, 'text');
      field.choices = entries.map((entry) => ({
        ...choice([entry.value ?? '', entry.label ?? '']),
        ...entry,
      }));
    }
  }
  for (const [object, size] of Object.entries(settings.pageSize ?? {}))
    org.pageSizes.set(org.records.typeOrCreate(object).name, size);
  for (const [object, names] of Object.entries(settings.hidden ?? {}))
    for (const name of names) org.records.typeOrThrow(object).fields.delete(name.toLowerCase());
  if (settings.routeLines) org.routeLines = settings.routeLines;
  if (settings.revokeTokens) org.users.revokeTokens();
}

/**
 * Returns all records of an object, with all fields or only the named ones. Never returns passwords, because
 * the records don't contain them.
 */
export function allRecords(org: Org, object: string, names = ''): Row[] | undefined {
  const type = org.records.type(object);
  if (!type) return undefined;
  const selectedNames = names && names.split(',');
  const fields = [...type.fields.values()].filter(
    ({ name }) => !selectedNames || selectedNames.includes(name),
  );
  return org.records
    .rows(type)
    .map((row) => Object.fromEntries(fields.map((field) => [field.name, read(row, field)])));
}

function changeRecords(org: Org, object: string, fields: Record<string, unknown>): void {
  const type = org.records.typeOrThrow(object);
  const values = Object.entries(fields).map(([name, value]) => {
    const field = type.fields.get(name.toLowerCase())!;
    return [field.name, toStoredValue(field, value)];
  });
  for (const row of org.records.rows(type))
    org.records.put(type, { ...row, ...(Object.fromEntries(values) as Row) });
}

function replaceRecords(org: Org, objects: NonNullable<Steering['records']>): void {
  const unresolvedLookups: { type: ObjectType; row: Row; lookup: Field; parent: Row }[] = [];
  for (const [object, newRecords] of Object.entries(objects)) {
    const type = org.records.typeOrCreate(object);
    const rows = newRecords.map((fields) => {
      const row: Row = { Id: org.records.newId(type) };
      for (const [name, value] of Object.entries(fields)) {
        if (name === 'attributes' || name === 'password') continue;
        const lookup = type.fields.get(lookupOf(name).toLowerCase());
        if (lookup?.refersTo && isRecord(value)) {
          unresolvedLookups.push({ type, row, lookup, parent: value });
          continue;
        }
        const field = type.fields.get(name.toLowerCase()) ?? addField(type, name, kindOf(value));
        row[field.name] = toStoredValue(field, value);
      }
      if (typeof fields['password'] === 'string')
        org.users.setPassword(row['Id'] as string, fields['password']);
      return row;
    });
    org.records.replace(type, rows);
  }

  for (const { type, row, lookup, parent } of unresolvedLookups) {
    const conditions = Object.entries(parent).filter(([name]) => name !== 'attributes');
    if (lookup.refersTo === 'RecordType') conditions.push(['SobjectType', type.name]);
    const matchingRow = org.records
      .rows(org.records.typeOrThrow(lookup.refersTo!))
      .find((candidate) => conditions.every(([name, value]) => candidate[name] === value));
    if (!matchingRow) throw new Error(`No ${lookup.refersTo} with ${JSON.stringify(parent)}`);
    row[lookup.name] = matchingRow['Id'];
  }
}

const isRecord = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function kindOf(value: unknown): Kind {
  if (typeof value === 'boolean') return 'flag';
  return typeof value === 'number' ? 'number' : 'text';
}

/** Rule that changes the responses to matching requests. */
export interface Rule {
  match: string;
  status?: number;
  body?: unknown;
  delay?: number;
  /** Whether to hold the response back until the test releases it. */
  hold?: boolean;
  /** Whether to close the connection before processing the request. */
  drop?: boolean;
  /** Whether to process the request, but close the connection instead of responding. */
  lose?: boolean;
  times?: number;
}

export class Rules {
  release!: () => void;
  readonly released = new Promise<void>((resolve) => (this.release = resolve));

  constructor(private readonly rules: Rule[] = []) {}

  /**
   * Returns the first matching rule that still applies, and reduces the number of times that it will apply.
   */
  take(request: string): Rule | undefined {
    const rule = this.rules.find(({ match, times }) => times !== 0 && request.includes(match));
    if (rule?.times) rule.times--;
    return rule;
  }
}
