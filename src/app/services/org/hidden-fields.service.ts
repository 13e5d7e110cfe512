import { Injectable, signal } from '@angular/core';
import { refusalsOf } from '../utils/messages';

/**
 * Fields and objects that the org's administrator has hidden from the user's profile. The org rejects every
 * request that contains a hidden field. After the first rejection, later queries leave the field out. Saves
 * leave it out only if it is empty.
 */
@Injectable({ providedIn: 'root' })
export class HiddenFieldsService {
  /**
   * Names of the hidden fields and objects, as the administrator knows them: "Contact.Email" or "Contact".
   */
  readonly names = signal<ReadonlySet<string>>(new Set());
  /**
   * Hidden fields as they appear in queries, after the name of the queried object. Example:
   * "contact.account.name" for `SELECT Account.Name FROM Contact`.
   */
  private readonly hiddenPaths = new Set<string>();

  /** Forgets the hidden fields, because the next user may have access to them. */
  forget(): void {
    this.names.set(new Set());
    this.hiddenPaths.clear();
  }

  /**
   * Returns the query without hidden fields. A hidden field in the query's condition can't be left out, so
   * the org rejects such a query.
   */
  visibleQuery(soql: string): string {
    const query = this.hiddenPaths.size ? partsOf(soql) : undefined;
    if (!query) return soql;
    const { object, fields, order, rest } = query;
    const isVisible = (field: string) => !this.isHidden(object, field);
    if ([...fields, order].every(isVisible)) return soql;
    const visible = fields.filter(isVisible).join(', ') || 'Id';
    return `SELECT ${visible} FROM ${object}${isVisible(order) ? rest : rest.replace(orderBy, '')}`;
  }

  /**
   * Returns the record without hidden fields that are empty. A hidden field with a value stays, so that the
   * org rejects the record. Otherwise, the user would not notice that their input is lost.
   */
  visibleRecord(object: string, record: object): object {
    const fields = Object.entries(record);
    return Object.fromEntries(
      fields.filter(([name, value]) => value || !this.isHidden(object, name)),
    );
  }

  /** Remembers which hidden field or object has made the org reject a query. */
  noteHiddenField(failure: unknown, soql: string): void {
    const query = partsOf(soql);
    if (!query) return;
    const { object, fields, order } = query;
    const hiddenField = isObjectHidden(failure) ? { name: object } : hiddenFieldIn(failure, query);
    if (!hiddenField) return;
    this.names.update((names) => new Set(names).add(hiddenField.name));
    for (const path of [...fields, order])
      if (hiddenField.pattern?.test(path)) this.hiddenPaths.add(keyOf(object, path));
  }

  private isHidden(object: string, field: string): boolean {
    return this.hiddenPaths.has(keyOf(object, field));
  }
}

const keyOf = (object: string, field: string) => `${object}.${field}`.toLowerCase();

/** Whether the org has rejected a request because the user's profile can't access the object. */
export const isObjectHidden = (failure: unknown) =>
  refusalsOf(failure)[0]?.errorCode === 'INVALID_TYPE';

/**
 * Reads from the org's error which field is hidden. Returns the field's name and a pattern that finds it in
 * the query: as a field of the queried object, as a field of a parent record, or as the relation to a parent
 * record.
 */
function hiddenFieldIn(
  failure: unknown,
  { object, fields, rest }: Query,
): { name: string; pattern?: RegExp } | undefined {
  const [{ errorCode, message = '' } = {}] = refusalsOf(failure);
  const englishNames = englishMessage.exec(message);
  const [, name, entity = object] = englishNames ?? namesInLastLine.exec(message.trim()) ?? [];
  if (errorCode !== 'INVALID_FIELD' || !name) return undefined;
  // A message in another language can also mean that the org can't filter by this field, although it is visible.
  if (!englishNames && new RegExp(`\\b${name}\\b`, 'i').test(rest.replace(orderBy, '')))
    return undefined;
  const isRelation = new RegExp(`\\b${name}\\.`, 'i').test(`${fields.join()} ${rest}`);
  const isOwn = entity.toLowerCase() === object.toLowerCase();
  const pattern = isRelation ? `^${name}\\.` : isOwn ? `^${name}$` : `\\.${name}$`;
  return { name: `${entity}.${name}`, pattern: new RegExp(pattern, 'i') };
}

const englishMessage = /(?:No such column|understand relationship) '(\w+)'(?: on entity '(\w+)')?/;
/**
 * Finds the names in a message in another language. The first quoted name in the last line is the hidden field or
 * relation. The second one is its object, unless it is "__c" or "__r" in a hint about custom fields.
 */
const namesInLastLine = /'(\w+)'(?:[^'\n]*'(?!__[cr]')(\w+)')?.*$/;

const orderBy = /\sorder by ([\w.]+)(?: asc| desc)?/i;

interface Query {
  fields: string[];
  object: string;
  /** Text after the object's name: conditions, order and limit. */
  rest: string;
  /** Field by which the records are sorted. */
  order: string;
}

/**
 * Splits a query into its fields, its object and the rest. Decodes a query without spaces first, because it
 * is URL-encoded.
 */
function partsOf(soql: string): Query | undefined {
  const text = soql.includes(' ') ? soql : decodeURIComponent(soql);
  const [, list, object, rest] = /^\s*select\s(.*?)\sfrom\s+(\w+)(.*)$/is.exec(text) ?? [];
  if (!object) return undefined;
  const fields = list.split(',').map((field) => field.trim());
  return { fields, object, rest, order: orderBy.exec(rest)?.[1] ?? '' };
}
