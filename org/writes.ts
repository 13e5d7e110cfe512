import { typeNames } from './describe';
import { notFound, OrgError } from './errors';
import { emptyAddress, type Records, type Row, type Value } from './records';
import { rules } from './rules';
import type { Field, ObjectType } from './schema/define';

/**
 * Creates, changes and deletes records. Rejects invalid values as strictly as the real org. With
 * `areRightsChecked`, also rejects changes for which users lack the right.
 */
export class Writes {
  constructor(
    private readonly records: Records,
    private readonly areRightsChecked = false,
  ) {}

  create(name: string, body: unknown, userId: string): string {
    const type = this.typeFor('create', name);
    const row: Row = {};
    for (const field of type.fields.values()) if (field.kind === 'flag') row[field.name] = false;
    row['Id'] = this.records.newId(type);
    row['OwnerId'] = userId;
    row['CreatedById'] = userId;
    row['CreatedDate'] = now();
    this.store(type, { ...row, ...fieldsOf(type, body) }, body, userId);
    return row['Id'];
  }

  /**
   * Creates several records, and returns a result for each. With `allOrNone`, the org creates no record if it
   * rejects any of them.
   */
  createAll(body: unknown, userId: string): object[] {
    const { allOrNone = false, records } = body as Collection;
    if (!Array.isArray(records) || records.length > 200)
      throw new OrgError(400, 'JSON_PARSER_ERROR', 'A collection has 200 records at most');
    const results = records.map((record) => {
      const type = record.attributes?.type ?? '';
      try {
        return { type, id: this.create(type, record, userId), success: true, errors: [] };
      } catch (error) {
        if (!(error instanceof OrgError)) throw error;
        return { type, success: false, errors: [refusal(error)] };
      }
    });
    const isRolledBack = allOrNone && results.some(({ success }) => !success);
    return results.map(({ type, ...result }) => {
      if (!isRolledBack || !result.id) return result;
      this.records.remove(this.records.typeOrThrow(type), result.id);
      return { success: false, errors: [rolledBack] };
    });
  }

  update(name: string, id: string, body: unknown, userId: string): void {
    const type = this.typeFor('edit', name);
    const row = this.records.find(type, id);
    if (!row) throw notFound();
    this.store(type, { ...row, ...fieldsOf(type, body) }, body, userId);
  }

  delete(name: string, id: string): void {
    this.records.remove(this.typeFor('delete', name), id);
  }

  private store(type: ObjectType, row: Row, body: unknown, userId: string): void {
    const recordType = this.recordTypeOf(type, row['RecordTypeId']);
    for (const rule of rules[type.name] ?? []) rule({ row, body: body as Row, recordType });
    row['LastModifiedById'] = userId;
    row['LastModifiedDate'] = row['SystemModstamp'] = now();
    this.records.put(type, row);
  }

  /**
   * Returns the record type with the given ID. Rejects the ID if the record type belongs to another object.
   * Objects can share the names of record types, but not their IDs.
   */
  private recordTypeOf(type: ObjectType, id: Value): Row | undefined {
    const recordType = this.records.find(this.records.typeOrThrow('RecordType'), id);
    if (recordType?.['SobjectType'] && recordType['SobjectType'] !== type.name)
      throw new OrgError(
        400,
        'INVALID_CROSS_REFERENCE_KEY',
        `Record Type ID: this ID value isn't valid for the user: ${String(id)}`,
      );
    return recordType;
  }

  private typeFor(right: 'create' | 'edit' | 'delete', name: string): ObjectType {
    const type = this.records.type(name);
    if (!type) throw notFound();
    if (this.areRightsChecked && !type.rights.includes(right))
      throw new OrgError(
        403,
        'INSUFFICIENT_ACCESS',
        `Users don't have the right to ${right} records of ${type.name}. See org/access.ts.`,
      );
    return type;
  }
}

interface Collection {
  allOrNone?: boolean;
  records?: { attributes?: { type: string } }[];
}

const refusal = ({ errorCode, message, fields = [] }: OrgError) => ({
  statusCode: errorCode,
  message,
  fields,
});
const rolledBack = refusal(
  new OrgError(400, 'ALL_OR_NONE_OPERATION_ROLLED_BACK', 'Record rolled back'),
);

function fieldsOf(type: ObjectType, body: unknown): Row {
  if (!body || typeof body !== 'object' || Array.isArray(body))
    throw new OrgError(400, 'JSON_PARSER_ERROR', 'The body must be a record');

  const row: Row = {};
  for (const [name, value] of Object.entries(body)) {
    if (name === 'attributes') {
      if (value?.type?.toLowerCase() === type.name.toLowerCase()) continue;
      throw new OrgError(400, 'INVALID_TYPE', `The record is no ${type.name}`);
    }
    const field = type.fields.get(name.toLowerCase());
    if (!field || field.name === 'Id')
      throw new OrgError(
        400,
        'INVALID_FIELD',
        `No such column '${name}' on sobject of type ${type.name}`,
      );
    if (field.readOnly)
      throw new OrgError(
        400,
        'INVALID_FIELD_FOR_INSERT_UPDATE',
        `Unable to create/update fields: ${field.name}. Please check the security settings of this field.`,
      );
    if (value === '' && ['day', 'time', 'number', 'lookup'].includes(field.kind))
      throw new OrgError(
        400,
        'JSON_PARSER_ERROR',
        `Cannot deserialize instance of ${typeNames[field.kind]} from VALUE_STRING value  or request may be missing a required field`,
      );
    row[field.name] = toStoredValue(field, value);
    if (field.kind === 'text' && String(row[field.name] ?? '').length > field.length)
      throw new OrgError(
        400,
        'STRING_TOO_LONG',
        `${field.name}: data value too large: ${String(value)} (max length=${field.length})`,
        [field.name],
      );
  }
  return row;
}

/** Converts a value to the form in which the org stores it. */
export function toStoredValue(field: Field, value: unknown): Value {
  if (value === null || value === undefined || value === '')
    return field.kind === 'flag' ? false : null;
  const text = String(value);
  switch (field.kind) {
    case 'number':
      if (typeof value === 'boolean' || Number.isNaN(Number(value))) throw unreadable(field, text);
      return Number(value);
    case 'flag':
      if (!['true', 'false'].includes(text)) throw unreadable(field, text);
      return text === 'true';
    case 'day':
      if (!/^\d{4}-\d\d-\d\d/.test(text) || Number.isNaN(Date.parse(text)))
        throw unreadable(field, text);
      return text.slice(0, 10);
    case 'time':
      if (Number.isNaN(Date.parse(text))) throw unreadable(field, text);
      return timeText(new Date(text));
    case 'lookup':
      if (text.startsWith('local'))
        throw new OrgError(
          400,
          'MALFORMED_ID',
          `${field.name}: id value of incorrect type: ${text}`,
        );
      return text;
    case 'address':
      return { ...emptyAddress, ...(value as Row) };
    default:
      // Salesforce stores email addresses in lower case.
      return /email|^Cc__c$/i.test(field.name) ? text.toLowerCase() : text;
  }
}

const unreadable = (field: Field, text: string) =>
  new OrgError(400, 'JSON_PARSER_ERROR', `Cannot read '${text}' as the value of ${field.name}`);

export const timeText = (time: Date) => time.toISOString().replace('Z', '+0000');
const now = () => timeText(new Date());
