import { isSameDay, parseISO } from 'date-fns';
import type { Row } from '../../models/record';

const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text);
const isDate = (text: string) => /^\d{4}-\d\d-\d\d(T|$)/.test(text);

/**
 * Whether two values are equal for the org. It trims texts and has its own format for times. Depending on the
 * type of the field, it stores a day with or without a time.
 */
export function isSameValue(one: unknown, other: unknown): boolean {
  const [first, second] = [one, other].map((value) => String(value ?? '').trim());
  if (first === second || !isDate(first) || !isDate(second)) return first === second;
  return isDay(first) || isDay(second)
    ? isSameDay(parseISO(first), parseISO(second))
    : Date.parse(first) === Date.parse(second);
}

/** Whether Velmo sets this field by itself to the time of a change. */
export const isTimeOfChange = (field: string) =>
  /^Velmo_fld_fecha(Alta|Modificacion\w*)__c$/.test(field);

/**
 * Whether the org has stored the value that was sent for a field. Ignores the case of email addresses, because
 * the org stores them in lower case. Of the times that Velmo sets by itself, only compares the day, because the
 * org may store them in another time zone.
 */
export function isStored(row: Row, [field, value]: [string, unknown]): boolean {
  if (isTimeOfChange(field)) return isSameValue(row[field], String(value).slice(0, 10));
  const [stored, sent] = [row[field], value].map((one) =>
    /email|^Cc__c$/i.test(field) ? String(one ?? '').toLowerCase() : one,
  );
  return isSameValue(stored, sent);
}
