/*
 * Checks which message, if any, `validateMove` returns for a day and its hours, with the clock
 * held shortly after midnight.
 */
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { validateMove } from './validate-move';

describe('Moving a visit, if today is 17 March 2027', () => {
  const dates = new DateUtilsService();

  beforeEach(() => {
    // Set before the clock, because a date text without an offset is read in local time. At 00:30
    // in Madrid it is still 16 March in UTC.
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ now: new Date('2027-03-17T00:30') });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  const weekend = 'Fuera de horario comercial';
  const early = 'La fecha no puede ser inferior a 7 días naturales';
  const order = 'Hora de fin anterior a hora de inicio';
  // A week ago is 10 March, which is refused, so 11 March is the first day allowed. 6 March is
  // both a Saturday and too early: the weekend message wins.
  it.each([
    ['2027-03-18', '10:00', '10:40', 'none'],
    ['2040-03-15', '10:00', '10:00', 'none'],
    ['2027-03-11', '00:10', '00:50', 'none'],
    ['2027-03-10', '10:00', '10:40', early],
    ['2027-03-10', '10:00', '09:00', early],
    ['2027-03-20', '00:10', '00:50', weekend],
    ['2027-03-06', '10:00', '10:40', weekend],
    ['2027-03-18', '23:20', '00:00', order],
  ])('to the day %s and the hours %s to %s shows this error: %s', (day, start, end, error) => {
    const toOrgTime = (hour: string) => dates.formatDateAndHourToSF(day, hour);
    expect(
      validateMove({ StartDateTime: toOrgTime(start), EndDateTime: toOrgTime(end) }, dates) ??
        'none',
    ).toBe(error);
  });
});
