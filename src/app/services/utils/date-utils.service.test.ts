/*
 * Checks how dates are read, formatted, compared and shifted, with the time zone and the current
 * time fixed so that results don't depend on the computer. The chosen day is the Sunday on which
 * summer time starts in Madrid, so winter time (UTC+1) and summer time (UTC+2) are both close at
 * hand. Some tests move the clock themselves, and each test starts again from the same moment.
 */
import { DateUtilsService } from './date-utils.service';

describe('DateUtilsService on a tablet in Madrid', () => {
  const dates = new DateUtilsService();

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    // Only `Date` is replaced, so real timers keep working.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2023-03-26T10:15:00+02:00') });
  });
  afterEach(() => {
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });

  it("shows the org's timestamps in local time, and keeps the day of dates without a time", () => {
    // Half past eleven at night in UTC is 00:30 on the next day in Madrid, so a conversion that
    // ignores the time zone would show the wrong day.
    const lateInLondon = '2023-03-04T23:30:00.000+0000';
    expect(dates.getDayFromSFDate(lateInLondon)).toBe('2023-03-05');
    expect(dates.getDayFromSFDate2(lateInLondon)).toBe('05/03/2023');
    expect(dates.getHourFromSFDate(lateInLondon)).toBe('00:30');
    expect(dates.formatDateToCalendar(lateInLondon)).toBe('2023-03-05T00:30:00');
    // The assertion `as 0` only satisfies the type of the parameter. The values passed are 0 to 3.
    expect([0, 1, 2, 3].map((kind) => dates.formatMomentToString('2023-05-04', kind as 0))).toEqual(
      ['2023-05-04T00:00:00', '2023-05-04', '04/05/2023', '04/mayo/2023'],
    );
    expect(dates.getStringFromDateWithFormat('2024-10-07', 'LLLL')).toBe(
      'Lunes, 7 de octubre de 2024',
    );
    expect(dates.formatDateStringToSendToSF()).toBe('2023-03-26');
    // Some dates of the org are texts in other formats.
    expect(dates.formatDateToTables('08/07/2024')).toBe('08/07/2024');
    for (const nothing of ['', null, undefined, 'mañana'])
      expect([
        dates.getDayFromSFDate(nothing),
        dates.getHourFromSFDate(nothing),
        dates.getStringFromDateWithFormat(nothing, 'LLLL'),
      ]).toEqual(['', '', '']);
  });

  it('converts a local time to UTC, both in winter time and in summer time', () => {
    // Summer time started in the night before 26 March 2023.
    expect(dates.formatDateAndHourToSF('2023-03-25', '10:00')).toBe('2023-03-25T09:00:00.000Z');
    // The time in the first argument is replaced by the second: 10:00 in summer time is 08:00 UTC.
    expect(dates.formatDateAndHourToSF('2023-03-26T23:50:00', '10:00')).toBe(
      '2023-03-26T08:00:00.000Z',
    );
    // Midnight in Madrid on 27 March is still 22:00 UTC on the day before.
    expect(dates.formatStringToYYYYMMDDTHHMMSSZ('27/03/2023')).toBe('2023-03-26T22:00:00.000Z');
    // These texts have the wrong separator, a short year, letters instead of a day, and a day that
    // doesn't exist.
    for (const unreadable of ['27-03-2023', '27/03/23', 'aa/03/2023', '31/02/2023'])
      expect(dates.formatStringToYYYYMMDDTHHMMSSZ(unreadable)).toBe('');
  });

  it('formats periods of a week and names of months', () => {
    const period = (first: string, last: string) =>
      dates.getWeekPeriod(dates.getDateFromString(first), dates.getDateFromString(last));
    // The first year appears only if the period crosses into another year.
    expect(period('2025-12-29', '2026-01-04')).toBe('Diciembre 29, 2025 - Enero 4, 2026');
    expect(period('2026-05-04', '2026-05-10')).toBe('Mayo 4 - Mayo 10, 2026');
    // The result is the week after the given one: Monday 1 May leads to 8 to 14 May.
    expect(dates.getRecurrencyWeek('2023-05-01')).toBe('08/05/2023 - 14/05/2023');
    // Months count from 0, so 8 is September and 12 is out of range.
    expect([dates.dameNombreMesAbreviado(8), dates.getMonthName(12)]).toEqual(['SEP', '']);
  });

  it.each([
    ['2021-03-05', '5 Marzo 2021'],
    ['2021-12-01T23:50:00', '1 Diciembre 2021'],
    ['08/07/2024', '08/07/2024'],
    [null, ''],
    ['', ''],
  ])('formats %s with the name of the month as "%s"', (date, text) =>
    expect(dates.formatDayAndMonthName(date)).toBe(text),
  );

  it('lists the Mondays from this week to half a year ahead', () => {
    const mondays = () => dates.getAllMondays().map((date) => dates.getDayFromSFDate(date));
    // Today is a Sunday, so its week began on Monday 20 March. From there to 25 September are 27
    // weeks, which makes 28 Mondays with both ends.
    expect(mondays()).toHaveLength(28);
    expect(mondays().slice(0, 2)).toEqual(['2023-03-20', '2023-03-27']);
    expect(mondays().at(-1)).toBe('2023-09-25');
    // Half a year after 18 March is 18 September, which is a Monday too. This last day is not included.
    vi.setSystemTime(new Date('2023-03-18T12:00:00+01:00'));
    expect(mondays().at(-1)).toBe('2023-09-11');
    // Half a year after 31 August would be 31 February. JavaScript turns that into 3 March.
    vi.setSystemTime(new Date('2026-08-31T12:00:00+02:00'));
    expect(mondays().at(-1)).toBe('2027-03-01');
    vi.setSystemTime(new Date('2023-03-27T00:05:00+02:00'));
    // At 00:05 in Madrid it is still Sunday in UTC, so this fails if the week is determined in
    // UTC.
    expect(mondays()[0]).toBe('2023-03-27');
    // The dates in the list keep the current time of day instead of starting at midnight.
    expect(dates.getHourFromSFDate(dates.getAllMondays()[0])).toBe('00:05');
  });

  it('compares days and timestamps', () => {
    expect(['2023-03-25', '2023-03-24', 'mañana', ''].map((date) => dates.isWeekend(date))).toEqual(
      [true, false, true, false],
    );
    const today = '2023-03-26';
    // A time in the evening of the last day still belongs to the period, but in the next check
    // midnight is too early for a start at 10:00.
    expect(dates.isDateBetweenDates(`${today}T18:00:00`, '2023-03-01', today)).toBe(true);
    expect(dates.isDateBetweenDates(today, `${today}T10:00:00`, '2023-04-01')).toBe(false);
    // Unlike the method above, this one accepts midnight although the period starts at 10:00 on
    // that day.
    expect(dates.isDateBetweenDatesWithDates(today, `${today}T10:00:00`, today)).toBe(true);
    expect(dates.isDateBetweenDatesWithDates('2023-03-27', today, `${today}T23:00:00`)).toBe(false);
    // Equal dates count as passed. One minute later in the second argument is enough to change the
    // result.
    expect(dates.isPassedDate(today, today)).toBe(true);
    expect(dates.isPassedDate(today, `${today}T00:01:00`)).toBe(false);
    // Both texts name the same moment with different offsets, so the comparison gives 0.
    expect(dates.compareDates('2023-03-26T10:00:00+02:00', '2023-03-26T08:00:00Z')).toBe(0);
    expect(dates.compareDates(today, '')).toBeUndefined();
  });

  it('adds minutes and hours across the change to summer time', () => {
    const date = dates.getDateFromString('2023-03-26T01:30:00');
    // `toBe` checks for the same object: the method changes the date it receives. The next lines
    // rely on this, so their order matters.
    expect(dates.addMinutesToHour(date, 40)).toBe(date);
    // Clocks jump from 02:00 to 03:00 that night, so 40 minutes after 01:30 is 03:10. Two more
    // hours then give 05:10.
    expect(dates.formatDateStringToHHmm(date)).toBe('03:10');
    expect(dates.formatDateStringToHHmm(dates.addHourToHour(date, 2))).toBe('05:10');
  });
});
