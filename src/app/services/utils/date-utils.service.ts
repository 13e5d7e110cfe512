import { Injectable } from '@angular/core';
import {
  addDays,
  format,
  isValid,
  isWeekend,
  parse,
  parseISO,
  setISODay,
  startOfDay,
} from 'date-fns';
import { es } from 'date-fns/locale/es';

/**
 * Date in any form. A string without a time zone is local time. A string with only a day is the start of that
 * day on the tablet.
 */
export type DateValue = string | number | Date | null | undefined;

const dayPattern = 'yyyy-MM-dd';
const timestampPattern = `${dayPattern}'T'HH:mm:ss`;
const tableDayPattern = 'dd/MM/yyyy';
const months = [
  'Enero',
  'Febrero',
  'Marzo',
  'Abril',
  'Mayo',
  'Junio',
  'Julio',
  'Agosto',
  'Septiembre',
  'Octubre',
  'Noviembre',
  'Diciembre',
];

const dayWithoutClockChange = '2000-01-01';

const toDate = (value: DateValue) =>
  typeof value === 'string' ? parseISO(value) : new Date(value ?? NaN);

/** Formats a date in Spanish. Returns an empty string if there is no valid date. */
function formatDate(value: DateValue, pattern: string): string {
  const date = toDate(value);
  return isValid(date) ? format(date, pattern, { locale: es }) : '';
}

/**
 * Formats a date for the user. Some dates of the org are texts in other formats, such as "08/07/2024". They
 * are returned unchanged.
 */
const formatShownDate = (value: DateValue, pattern: string) =>
  formatDate(value, pattern) || (typeof value === 'string' ? value : '');

/** Converts dates between the formats of the org and the screens, and calculates with them. */
@Injectable({ providedIn: 'root' })
export class DateUtilsService {
  /** Returns the current local time without a time zone. Changes on the tablet are stored with this time. */
  formatCreatedDated(): string {
    return format(new Date(), timestampPattern);
  }

  formatDateToCalendar(date: DateValue): string {
    return formatDate(date, timestampPattern);
  }

  /** Formats a date as local timestamp (0), YYYY-MM-DD (1), DD/MM/YYYY (2) or with the month's name (3). */
  formatMomentToString(date: DateValue, kind: 0 | 1 | 2 | 3): string {
    return formatDate(date, [timestampPattern, dayPattern, tableDayPattern, 'dd/MMMM/yyyy'][kind]);
  }

  /** Converts a local day and hour to the UTC timestamp that the org expects. Ignores any time in `date`. */
  formatDateAndHourToSF(date: string, hour: string): string {
    return parseISO(`${date.slice(0, dayPattern.length)}T${hour}`).toISOString();
  }

  /** Returns the local day as YYYY-MM-DD. Without a date, returns today. */
  formatDateStringToSendToSF(date?: DateValue): string {
    return formatDate(date || new Date(), dayPattern);
  }

  /** Returns the local day as YYYY-MM-DD. */
  getDayFromSFDate(date: DateValue): string {
    return formatDate(date, dayPattern);
  }
  /** Other name of `getDayFromSFDate`. The name is misleading: the result contains no hour. */
  readonly getFormatDateAndHourToSF = this.getDayFromSFDate;

  /** Returns the local day as DD/MM/YYYY. */
  formatDateToTables(date: DateValue): string {
    return formatShownDate(date, tableDayPattern);
  }
  readonly getDayFromSFDate2 = this.formatDateToTables;
  readonly formatDateDayMonthYear = this.formatDateToTables;

  /** Returns a short date, such as "05/3/24", so that two dates fit into a narrow column. */
  formatShortDay(date: DateValue): string {
    return formatDate(date, 'dd/M/yy');
  }

  getHourFromSFDate(date: DateValue): string {
    return formatDate(date, 'HH:mm');
  }
  readonly formatDateStringToHHmm = this.getHourFromSFDate;

  /** Formats a date. The pattern "LLLL" gives a long date, such as "Lunes, 7 de octubre de 2024". */
  getStringFromDateWithFormat(
    date: DateValue,
    pattern: 'LLLL' | 'DD/MM/YYYY' | 'YYYY-MM-DD',
  ): string {
    if (pattern !== 'LLLL')
      return formatDate(date, pattern === 'DD/MM/YYYY' ? tableDayPattern : dayPattern);
    const text = formatDate(date, "EEEE, d 'de' MMMM 'de' yyyy");
    return text.charAt(0).toUpperCase() + text.slice(1);
  }

  /** Converts a day in the format DD/MM/YYYY to the UTC timestamp of its start. Invalid days give "". */
  formatStringToYYYYMMDDTHHMMSSZ(text: string): string {
    const date = parse(text, tableDayPattern, new Date());
    return isValid(date) && date.getFullYear() > 999 ? date.toISOString() : '';
  }

  /** Returns the period from 7 to 13 days after the date, such as "08/05/2023 - 14/05/2023". */
  getRecurrencyWeek(date: DateValue): string {
    const [first, last] = [7, 13].map((days) =>
      formatDate(addDays(toDate(date), days), tableDayPattern),
    );
    return `${first} - ${last}`;
  }

  /** Returns the heading of a calendar week, such as "Mayo 4 - Mayo 10, 2026". */
  getWeekPeriod(first: Date, last: Date): string {
    const dayOf = (date: Date) => `${this.getMonthName(date.getMonth())} ${date.getDate()}`;
    const [from, to] = [first.getFullYear(), last.getFullYear()];
    return `${dayOf(first)}${from === to ? '' : `, ${from}`} - ${dayOf(last)}, ${to}`;
  }

  /** Returns the name of a month. January is 0. */
  getMonthName(month: number): string {
    return months[month] ?? '';
  }

  /** Formats a date like "5 Marzo 2021". */
  formatDayAndMonthName(date: DateValue): string {
    const month = this.getMonthName(this.getMonthFromStringDate(date));
    return formatShownDate(date, `d '${month}' yyyy`);
  }

  dameNombreMesAbreviado(month: number): string {
    return this.getMonthName(month).slice(0, 3).toUpperCase();
  }

  getDayFromStringDate(date: DateValue): number {
    return toDate(date).getDate();
  }

  getMonthFromStringDate(date: DateValue): number {
    return toDate(date).getMonth();
  }

  getYearFromStringDate(date: DateValue): number {
    return toDate(date).getFullYear();
  }

  /**
   * Whether the date is on a weekend. Unreadable dates count as weekends, so that no visit is planned then.
   */
  isWeekend(date: DateValue): boolean {
    return !!date && (!isValid(toDate(date)) || isWeekend(toDate(date)));
  }

  /**
   * Returns -1 if the first date is earlier, 1 if it is later, and 0 if they are equal. Returns undefined if
   * a date is missing or invalid.
   */
  compareDates(first: DateValue, second: DateValue): number | undefined {
    const difference = toDate(first).getTime() - toDate(second).getTime();
    return Number.isNaN(difference) ? undefined : Math.sign(difference);
  }

  /** Whether both dates are the same moment, to the millisecond. */
  isSameDate(first: DateValue, second: DateValue): boolean {
    return this.compareDates(first, second) === 0;
  }

  /** Whether the day of `date` starts between the moments `from` and `to`, or exactly at one of them. */
  isDateBetweenDates(date: DateValue, from: DateValue, to: DateValue): boolean {
    const start = startOfDay(toDate(date));
    return toDate(from) <= start && start <= toDate(to);
  }

  /** Whether the day of `date` is between two days, or is one of them. */
  isDateBetweenDatesWithDates(date: DateValue, from: DateValue, to: DateValue): boolean {
    return this.isDateBetweenDates(date, startOfDay(toDate(from)), to);
  }

  /** Whether the day of `date` starts at the moment `bound` or later. */
  isPassedDate(date: DateValue, bound: DateValue): boolean {
    return toDate(bound) <= startOfDay(toDate(date));
  }

  /** Returns a new `Date` object, which the caller may change. */
  getDateFromString(date: DateValue): Date {
    return new Date(toDate(date));
  }
  readonly getMomentFromDate = this.getDateFromString;

  /** Adds minutes to the given `Date` object itself, and returns it. */
  addMinutesToHour(date: Date, minutes: number): Date {
    date.setTime(date.getTime() + minutes * 60_000);
    return date;
  }

  /** Adds minutes to a time of day. After 23:59, it continues with 00:00. */
  addMinutesToTime(time: string, minutes: number): string {
    const start = toDate(`${dayWithoutClockChange}T${time}`);
    return formatDate(this.addMinutesToHour(start, minutes), 'HH:mm');
  }

  addHourToHour(date: Date, hours: number): Date {
    return this.addMinutesToHour(date, hours * 60);
  }

  /** Returns the Monday of the date's week, at the same time of day. */
  getMonday(date: DateValue): Date {
    return setISODay(toDate(date), 1);
  }

  /** Returns the Mondays for which a route can be planned, from this week to half a year ahead. */
  getAllMondays(): Date[] {
    const today = new Date();
    // `setMonth` continues in the next month if the day doesn't exist: half a year after 31 August is 3
    // March.
    const end = new Date(today);
    end.setMonth(today.getMonth() + 6);
    const mondays = [];
    for (let monday = this.getMonday(today); monday < end; monday = addDays(monday, 7))
      mondays.push(monday);
    return mondays;
  }
}
