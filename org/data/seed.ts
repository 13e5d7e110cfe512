import type { Records, Row } from '../records';
import type { ObjectType } from '../schema/define';
import { timeText } from '../writes';

/** Creates the records of the demo data. Its random numbers are the same at every start. */
export class Seed {
  readonly today = new Date();
  private state = 20;

  constructor(readonly records: Records) {}

  /** Adds a row and returns its ID. Throws an error if the object doesn't have one of the fields. */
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

  /** Returns the ID of the first row whose field has the given value. */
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

  /** Returns a pseudorandom whole number from 0 up to, but not including, `below`. */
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

  /** Returns how many days from today a weekday is. Monday is 0, and week 0 is the current one. */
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
