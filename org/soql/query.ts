import type {
  ConditionWithValueQuery,
  Field as FieldPart,
  FieldRelationship,
  FieldType,
  OrderByClause,
  Query,
} from '@jetstreamapp/soql-parser-js';
import { OrgError } from '../errors';
import { lookupOf, read, relationOf, type Records, type Row, type Value } from '../records';
import { isLong, type Field, type ObjectType } from '../schema/define';
import { testOf, type Test } from './conditions';
import { malformed, parse } from './parse';

/** Field that a query names. It can belong to another record, such as `Owner.Name`. */
interface Path {
  name: string;
  field: Field;
  /** Returns the value of the field for a row. */
  read: (row: Row) => Value;
}

export interface Result {
  object: string;
  /** Number of selected fields that can hold long texts. */
  longTexts: number;
  rows: Row[];
  /** Converts a row to a record for the response. */
  record: (row: Row) => object;
}

export function runQuery(records: Records, soql: string): Result {
  return new Evaluation(records).run(parse(soql));
}

class Evaluation {
  constructor(private readonly records: Records) {}

  run(query: Query): Result {
    const type = this.records.typeOrThrow(query.sObject ?? '');
    const test = query.where
      ? testOf(query.where, (condition) => this.condition(type, condition))
      : () => true;
    let rows = this.records.rows(type).filter(test);

    if (query.groupBy || query.fields?.some((field) => field.type === 'FieldFunctionExpression'))
      return this.aggregate(type, query, rows);

    for (const order of [query.orderBy ?? []].flat().reverse())
      rows = rows.toSorted(this.order(type, order));
    const names = (query.fields ?? []).map((field) => selectedName(field).split('.'));
    const fields = names.map(([name]) => type.fields.get(name.toLowerCase()));
    return {
      object: type.name,
      longTexts: fields.filter((field) => field && isLong(field)).length,
      rows: slice(rows, query),
      record: this.projection(type, names),
    };
  }

  private aggregate(type: ObjectType, query: Query, rows: Row[]): Result {
    const keys = [query.groupBy ?? []].flat().map((group) => {
      if (!('field' in group)) throw malformed('Only fields can be grouped');
      return this.path(type, group.field);
    });
    const groups = new Map<string, Row[]>();
    if (!keys.length) groups.set('', rows);
    for (const row of keys.length ? rows : []) {
      const key = JSON.stringify(keys.map((path) => path.read(row)));
      const group = groups.get(key);
      if (group) group.push(row);
      else groups.set(key, [row]);
    }

    const columns = (query.fields ?? []).map((field, index): [string, (group: Row[]) => Value] => {
      if (field.type === 'FieldFunctionExpression') {
        if (field.functionName.toUpperCase() !== 'COUNT')
          throw malformed(`Function not supported: ${field.functionName}`);
        return [field.alias ?? `expr${index}`, (group) => group.length];
      }
      const path = this.path(type, selectedName(field));
      return [path.name, (group) => path.read(group[0])];
    });
    const resultRows = [...groups.values()].map((group) =>
      Object.fromEntries(columns.map(([name, value]) => [name, value(group)])),
    );
    return {
      object: type.name,
      longTexts: 0,
      rows: slice(resultRows, query),
      record: (row) => ({ attributes: { type: 'AggregateResult' }, ...row }),
    };
  }

  /**
   * Returns a function that converts a row to a record for the response. Fields of a related record, such as
   * `Owner.Name`, are in a nested record. It is null if the lookup field is empty.
   */
  private projection(type: ObjectType, names: string[][]): (row: Row) => object {
    const columns = new Map<string, (row: Row) => unknown>();
    for (const [first, ...rest] of names) {
      if (!rest.length) {
        const { name, read } = this.path(type, first);
        columns.set(name, read);
        continue;
      }
      const { lookup, parent } = this.relation(type, first);
      const relation = relationOf(lookup.name);
      if (columns.has(relation)) continue;
      const selectedNames = names.filter(
        ([name, next]) => next && name.toLowerCase() === first.toLowerCase(),
      );
      const record = this.projection(
        parent,
        selectedNames.map(([, ...path]) => path),
      );
      columns.set(relation, (row) => {
        const parentRow = this.records.find(parent, read(row, lookup));
        return parentRow ? record(parentRow) : null;
      });
    }

    const entries = [...columns];
    return (row) => {
      const record: Record<string, unknown> = { attributes: attributes(type, row) };
      for (const [name, value] of entries) record[name] = value(row);
      return record;
    };
  }

  private path(type: ObjectType, name: string): Path {
    const [first, ...rest] = name.split('.');
    if (!rest.length) {
      const field = type.fields.get(first.toLowerCase());
      if (!field) throw invalidField(`No such column '${first}' on entity '${type.name}'.`);
      return { name: field.name, field, read: (row) => read(row, field) };
    }
    const { lookup, parent } = this.relation(type, first);
    const next = this.path(parent, rest.join('.'));
    return {
      ...next,
      read: (row) => {
        const parentRow = this.records.find(parent, read(row, lookup));
        return parentRow ? next.read(parentRow) : null;
      },
    };
  }

  private relation(type: ObjectType, name: string): { lookup: Field; parent: ObjectType } {
    const lookup = type.fields.get(lookupOf(name).toLowerCase());
    const parent = lookup?.refersTo && this.records.type(lookup.refersTo);
    if (!lookup || !parent)
      throw invalidField(`Didn't understand relationship '${name}' on entity '${type.name}'.`);
    return { lookup, parent };
  }

  private condition(type: ObjectType, condition: ConditionWithValueQuery): Test {
    if (!('field' in condition)) throw malformed('Functions are not supported in conditions');
    const path = this.path(type, condition.field);
    const value = (row: Row) => comparable(path.read(row), path.field);
    const expectedValues =
      'valueQuery' in condition ? this.subqueryValues(condition.valueQuery) : literals(condition);

    switch (condition.operator.toUpperCase()) {
      case '=':
      case 'IN':
        return (row) => expectedValues.has(value(row));
      case '!=':
      case 'NOT IN':
        return (row) => !expectedValues.has(value(row));
      default:
        throw malformed(`Operator not supported: ${condition.operator}`);
    }
  }

  private subqueryValues(query: Query): Set<Value> {
    const type = this.records.typeOrThrow(query.sObject ?? '');
    const path = this.path(type, selectedName(query.fields![0]));
    const rows = this.run({ ...query, fields: [{ type: 'Field', field: 'Id' }] }).rows;
    return new Set(rows.map((row) => path.read(row)).filter((value) => value !== null));
  }

  private order(type: ObjectType, order: OrderByClause): (a: Row, b: Row) => number {
    if (!('field' in order)) throw malformed('Only fields can be ordered by');
    const path = this.path(type, order.field);
    const sign = order.order === 'DESC' ? -1 : 1;
    return (a, b) => {
      const [x, y] = [path.read(a) ?? '', path.read(b) ?? ''];
      return x === y ? 0 : x < y ? -sign : sign;
    };
  }
}

const invalidField = (message: string) => new OrgError(400, 'INVALID_FIELD', message);

const slice = (rows: Row[], { offset = 0, limit = Infinity }: Query) =>
  rows.slice(offset, offset + limit);

/**
 * Converts the value of a field for comparisons: an empty text becomes null, and a flag that was never set
 * becomes false.
 */
function comparable(value: Value, field: Field): Value {
  if (value === null && field.kind === 'flag') return false;
  return value === '' ? null : value;
}

function literals(condition: { value?: unknown; literalType?: unknown }): Set<Value> {
  const types = [condition.literalType].flat();
  return new Set(
    [condition.value].flat().map((text, index) => literal(String(text), types[index] ?? types[0])),
  );
}

function literal(text: string, type: unknown): Value {
  if (type === 'STRING') return text.slice(1, -1).replace(/\\(.)/g, '$1') || null;
  if (type === 'BOOLEAN') return text.toLowerCase() === 'true';
  if (type === 'NULL') return null;
  if (type === 'INTEGER' || type === 'DECIMAL') return Number(text);
  return text;
}

export const attributes = (type: ObjectType, row: Row) => ({
  type: type.name,
  url: `/services/data/v53.0/sobjects/${type.name}/${row['Id']}`,
});

function selectedName(field: FieldType): string {
  if (field.type === 'Field') return (field as FieldPart).field;
  if (field.type === 'FieldRelationship') {
    const { relationships, field: last } = field as FieldRelationship;
    return [...relationships, last].join('.');
  }
  throw malformed(`This part of the field list is not supported: ${field.type}`);
}
