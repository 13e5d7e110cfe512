import { Injectable } from '@angular/core';
import { format, parseISO, startOfDay } from 'date-fns';

/**
 * A text without a zone is local time, and a day alone is the midnight that starts it on this tablet.
 */
export type DateValue = string | Date | null | undefined;

const day = 'yyyy-MM-dd';
const read = (value: DateValue) => (value instanceof Date ? value : parseISO(value ?? ''));

/** Dates in the forms that the org sends and expects, and that the screens show. */
@Injectable({ providedIn: 'root' })
export class DateUtilsService {
  /** The stamp of records changed on the tablet: the local time, without a zone. */
  formatCreatedDated(): string {
    return format(new Date(), `${day}'T'HH:mm:ss`);
  }

  getFormatDateAndHourToSF(date: DateValue): string {
    return format(read(date), day);
  }

  getDayFromSFDate(date: DateValue): string {
    return date ? this.getFormatDateAndHourToSF(date) : '';
  }

  /** -1, 0 or 1, as the first is earlier than the second or later; nothing without two dates. */
  compareDates(first: DateValue, second: DateValue): number | undefined {
    const difference = read(first).getTime() - read(second).getTime();
    return Number.isNaN(difference) ? undefined : Math.sign(difference);
  }

  /** The same instant, to the millisecond. */
  isSameDate(first: DateValue, second: DateValue): boolean {
    return this.compareDates(first, second) === 0;
  }

  /** Whether the start of the date's day lies between two instants. */
  isDateBetweenDates(date: DateValue, from: DateValue, to: DateValue): boolean {
    const start = startOfDay(read(date));
    return read(from) <= start && start <= read(to);
  }
}
