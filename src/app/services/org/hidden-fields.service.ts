import { Injectable, signal } from '@angular/core';
import { refusalsOf } from '../utils/messages';

/**
 * Fields and objects that the administrator of the org has taken away from the user's profile. To him they do not
 * exist: the org refuses whatever names one. A field that it has refused once is left out from then on.
 */
@Injectable({ providedIn: 'root' })
export class HiddenFieldsService {
  /** As the administrator knows them: "Contact.Email", or "Contact". */
  readonly names = signal<ReadonlySet<string>>(new Set());
  /** As queries name them, after the object that they ask for: "contact.account.name". */
  private readonly known = new Set<string>();

  /** The next user may see others. */
  forget(): void {
    this.names.set(new Set());
    this.known.clear();
  }

  /** The query without them, unless it goes by one. */
  visibleQuery(soql: string): string {
    const query = this.known.size ? partsOf(soql) : undefined;
    if (!query) return soql;
    const { object, fields, order, rest } = query;
    const isVisible = (field: string) => !this.isHidden(object, field);
    if ([...fields, order].every(isVisible)) return soql;
    const visible = fields.filter(isVisible).join(', ') || 'Id';
    return `SELECT ${visible} FROM ${object}${isVisible(order) ? rest : rest.replace(orderBy, '')}`;
  }

  /** A record as it is sent: without them, where they are empty. What the user has typed is not left out in silence. */
  visibleRecord(object: string, record: object): object {
    const fields = Object.entries(record);
    return Object.fromEntries(
      fields.filter(([name, value]) => value || !this.isHidden(object, name)),
    );
  }

  /** Why the org has refused a query. */
  note(failure: unknown, soql: string): void {
    const query = partsOf(soql);
    if (!query) return;
    const { object, fields, order } = query;
    const refused = isObjectHidden(failure) ? { name: object } : hiddenFieldIn(failure, object);
    if (!refused) return;
    this.names.update((names) => new Set(names).add(refused.name));
    for (const path of [...fields, order])
      if (refused.place?.test(path)) this.known.add(keyOf(object, path));
  }

  private isHidden(object: string, field: string): boolean {
    return this.known.has(keyOf(object, field));
  }
}

const keyOf = (object: string, field: string) => `${object}.${field}`.toLowerCase();

/** To the user's profile, an object that it may not see does not exist. */
export const isObjectHidden = (failure: unknown) =>
  refusalsOf(failure)[0]?.errorCode === 'INVALID_TYPE';

/** Its name, and where the query has it: in the object itself, in a parent, or as the way there. */
function hiddenFieldIn(
  failure: unknown,
  object: string,
): { name: string; place?: RegExp } | undefined {
  const [{ errorCode, message = '' } = {}] = refusalsOf(failure);
  const [, relation] = /understand relationship '(\w+)'/.exec(message) ?? [];
  const [, field, entity = object] =
    /No such column '(\w+)'(?: on entity '(\w+)')?/.exec(message) ?? [];
  const name = relation ?? field;
  if (errorCode !== 'INVALID_FIELD' || !name) return undefined;
  const isOwn = entity.toLowerCase() === object.toLowerCase();
  const place = relation ? `^${name}\\.` : isOwn ? `^${name}$` : `\\.${name}$`;
  return { name: `${entity}.${name}`, place: new RegExp(place, 'i') };
}

const orderBy = /\sorder by ([\w.]+)(?: asc| desc)?/i;

/** A query's fields, the object that it asks for, and what follows. One without blanks comes encoded. */
function partsOf(soql: string) {
  const text = soql.includes(' ') ? soql : decodeURIComponent(soql);
  const [, list, object, rest] = /^\s*select\s(.*?)\sfrom\s+(\w+)(.*)$/is.exec(text) ?? [];
  if (!object) return undefined;
  const fields = list.split(',').map((field) => field.trim());
  return { fields, object, rest, order: orderBy.exec(rest)?.[1] ?? '' };
}
