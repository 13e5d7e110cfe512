import type { Records, Row } from '../records';
import type { ObjectType } from '../schema/define';
import { timeText } from '../writes';

/**
 * Creates the records of the demo data. Draws the same random numbers at every start, so that the data is the
 * same too.
 */
export class Seed {
  readonly today = new Date();
  private state = 20;

  constructor(readonly records: Records) {}

  /**
   * Adds a record to an object, and returns its ID. Throws an error if the object doesn't have one of the
   * fields.
   */
  add(object: string, fields: Row): string {
    const type = this.records.typeOrThrow(object);
    const row: Row = { Id: this.records.newId(type) };
    for (const [name, value] of Object.entries(fields)) row[fieldName(type, name)] = value;
    for (const { name, kind } of type.fields.values())
      if (kind === 'flag' && !(name in row)) row[name] = false;
    row['CreatedDate'] ??= row['LastModifiedDate'] = this.time(-200, 9);
    this.records.put(type, row);
    return row['Id'] as string;
  }

  /** Returns the ID of the first record whose field has the given value. */
  find(object: string, field: string, value: string): string {
    const rows = this.records.rows(this.records.typeOrThrow(object));
    return rows.find((row) => row[field] === value)!['Id'] as string;
  }

  recordType(object: string, developerName: string): string {
    const recordType = this.records
      .rows(this.records.typeOrThrow('RecordType'))
      .find((row) => row['SobjectType'] === object && row['DeveloperName'] === developerName);
    return recordType!['Id'] as string;
  }

  /** Returns a random whole number that is at least 0 and less than `below`. */
  number(below: number): number {
    this.state = (Math.imul(this.state, 1664525) + 1013904223) >>> 0;
    return Math.floor((this.state / 2 ** 32) * below);
  }

  chance(percent: number): boolean {
    return this.number(100) < percent;
  }

  pick<T>(list: readonly T[]): T {
    return list[this.number(list.length)];
  }

  /** Returns the day that is `offset` days from today, as YYYY-MM-DD. */
  day(offset: number): string {
    const date = this.dateAt(offset, 12, 0);
    const twoDigits = (part: number) => String(part).padStart(2, '0');
    return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
  }

  /** Returns a local time on the day that is `offset` days from today, in the org's format. */
  time(offset: number, hour: number, minute = 0): string {
    return timeText(this.dateAt(offset, hour, minute));
  }

  /**
   * Returns the number of days from today to a weekday, which is negative for past days. Monday is weekday 0,
   * and the current week is week 0.
   */
  workday(week: number, weekday: number): number {
    return week * 7 + weekday - ((this.today.getDay() + 6) % 7);
  }

  private dateAt(offset: number, hour: number, minute: number): Date {
    const { today } = this;
    return new Date(today.getFullYear(), today.getMonth(), today.getDate() + offset, hour, minute);
  }
}

function fieldName(type: ObjectType, name: string): string {
  const field = type.fields.get(name.toLowerCase());
  if (!field) throw new Error(`${type.name} has no field ${name}`);
  return field.name;
}
