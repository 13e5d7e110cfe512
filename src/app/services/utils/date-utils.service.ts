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
 * A text without a zone is local time, and a day alone is the midnight that starts it on this tablet.
 */
export type DateValue = string | number | Date | null | undefined;

const day = 'yyyy-MM-dd';
const stamp = `${day}'T'HH:mm:ss`;
const tableDay = 'dd/MM/yyyy';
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

const read = (value: DateValue) =>
  typeof value === 'string' ? parseISO(value) : new Date(value ?? NaN);

/** An empty text for what is no date. */
function write(value: DateValue, pattern: string): string {
  const date = read(value);
  return isValid(date) ? format(date, pattern, { locale: es }) : '';
}

/** Dates in the forms that the org sends and expects, and that the screens show. */
@Injectable({ providedIn: 'root' })
export class DateUtilsService {
  /** The stamp of records changed on the tablet: the local time, without a zone. */
  formatCreatedDated(): string {
    return format(new Date(), stamp);
  }

  formatDateToCalendar(date: DateValue): string {
    return write(date, stamp);
  }

  /** As a local stamp (0), a day of the org (1), DD/MM/YYYY (2) or with the month's name (3). */
  formatMomentToString(date: DateValue, kind: 0 | 1 | 2 | 3): string {
    return write(date, [stamp, day, tableDay, 'dd/MMMM/yyyy'][kind]);
  }

  /** The instant of a local day and hour, as the org takes it. What follows the day is ignored. */
  formatDateAndHourToSF(date: string, hour: string): string {
    return parseISO(`${date.slice(0, day.length)}T${hour}`).toISOString();
  }

  /** The date's day as the org takes it, or today's where there is no date. */
  formatDateStringToSendToSF(date?: DateValue): string {
    return write(date || new Date(), day);
  }

  /** YYYY-MM-DD. */
  getDayFromSFDate(date: DateValue): string {
    return write(date, day);
  }
  /** The day alone, whatever the name says. */
  readonly getFormatDateAndHourToSF = this.getDayFromSFDate;

  /** DD/MM/YYYY. */
  formatDateToTables(date: DateValue): string {
    return write(date, tableDay);
  }
  readonly getDayFromSFDate2 = this.formatDateToTables;
  readonly formatDateDayMonthYear = this.formatDateToTables;

  /** Such as "05/3/24", where two dates share a narrow column. */
  formatShortDay(date: DateValue): string {
    return write(date, 'dd/M/yy');
  }

  getHourFromSFDate(date: DateValue): string {
    return write(date, 'HH:mm');
  }
  readonly formatDateStringToHHmm = this.getHourFromSFDate;

  /** With "LLLL" a long date, such as "Lunes, 7 de octubre de 2024". */
  getStringFromDateWithFormat(
    date: DateValue,
    pattern: 'LLLL' | 'DD/MM/YYYY' | 'YYYY-MM-DD',
  ): string {
    if (pattern !== 'LLLL') return write(date, pattern === 'DD/MM/YYYY' ? tableDay : day);
    const text = write(date, "EEEE, d 'de' MMMM 'de' yyyy");
    return text.charAt(0).toUpperCase() + text.slice(1);
  }

  /** The midnight that starts a day given as DD/MM/YYYY, as the org takes it. */
  formatStringToYYYYMMDDTHHMMSSZ(text: string): string {
    const date = parse(text, tableDay, new Date());
    return isValid(date) && date.getFullYear() > 999 ? date.toISOString() : '';
  }

  /** From one week after the date to the day before two weeks after it. */
  getRecurrencyWeek(date: DateValue): string {
    const [first, last] = [7, 13].map((days) => write(addDays(read(date), days), tableDay));
    return `${first} - ${last}`;
  }

  /** Heading of a calendar week, such as "Mayo 4 - Mayo 10, 2026". */
  getWeekPeriod(first: Date, last: Date): string {
    const dayOf = (date: Date) => `${this.getMonthName(date.getMonth())} ${date.getDate()}`;
    const [from, to] = [first.getFullYear(), last.getFullYear()];
    return `${dayOf(first)}${from === to ? '' : `, ${from}`} - ${dayOf(last)}, ${to}`;
  }

  /** Months are numbered from 0. */
  getMonthName(month: number): string {
    return months[month] ?? '';
  }

  /** Such as "5 Marzo 2021". */
  formatDayAndMonthName(date: DateValue): string {
    const month = this.getMonthName(this.getMonthFromStringDate(date));
    return write(date, `d '${month}' yyyy`);
  }

  dameNombreMesAbreviado(month: number): string {
    return this.getMonthName(month).slice(0, 3).toUpperCase();
  }

  getDayFromStringDate(date: DateValue): number {
    return read(date).getDate();
  }

  getMonthFromStringDate(date: DateValue): number {
    return read(date).getMonth();
  }

  getYearFromStringDate(date: DateValue): number {
    return read(date).getFullYear();
  }

  /** What cannot be read counts as a weekend, so that no visit is put there. */
  isWeekend(date: DateValue): boolean {
    return !!date && (!isValid(read(date)) || isWeekend(read(date)));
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

  /** Whether the date's day lies between two days. */
  isDateBetweenDatesWithDates(date: DateValue, from: DateValue, to: DateValue): boolean {
    return this.isDateBetweenDates(date, startOfDay(read(from)), to);
  }

  /** Whether the bound lies before the date's day, or at its start. */
  isPassedDate(date: DateValue, bound: DateValue): boolean {
    return read(bound) <= startOfDay(read(date));
  }

  /** A date of its own, which may be moved on. */
  getDateFromString(date: DateValue): Date {
    return new Date(read(date));
  }
  readonly getMomentFromDate = this.getDateFromString;

  /** Moves the date itself on. */
  addMinutesToHour(date: Date, minutes: number): Date {
    date.setTime(date.getTime() + minutes * 60_000);
    return date;
  }

  /** The time of day so many minutes after another. Past midnight the hours begin again. */
  addMinutesToTime(time: string, minutes: number): string {
    const start = read(`${dayWithoutClockChange}T${time}`);
    return write(this.addMinutesToHour(start, minutes), 'HH:mm');
  }

  addHourToHour(date: Date, hours: number): Date {
    return this.addMinutesToHour(date, hours * 60);
  }

  /** The Monday of the date's week, at the same time of day. */
  getMonday(date: DateValue): Date {
    return setISODay(read(date), 1);
  }

  /** The Mondays that a route can be planned for: from this week's on, for half a year. */
  getAllMondays(): Date[] {
    const today = new Date();
    // A day that the last month lacks runs on into the next: from 31 August to 3 March.
    const end = new Date(today);
    end.setMonth(today.getMonth() + 6);
    const mondays = [];
    for (let monday = this.getMonday(today); monday < end; monday = addDays(monday, 7))
      mondays.push(monday);
    return mondays;
  }
}
