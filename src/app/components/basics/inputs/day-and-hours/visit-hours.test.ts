import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { dayAndHoursOf, hoursFrom, validateHours, visitHoursOf } from './visit-hours';

describe('Visit hours on a tablet in Madrid', () => {
  const dates = new DateUtilsService();

  beforeEach(() => void vi.stubEnv('TZ', 'Europe/Madrid'));
  afterEach(() => void vi.unstubAllEnvs());

  it.each([
    ['without a start', 'missing', '', '2027-01-09T09:40:00.000Z'],
    ['without an end', 'missing', '2027-01-08T09:00:00.000Z', ''],
    // The org's times are in UTC. Friday at 23:10 in UTC is already Saturday in Madrid, and Sunday at 23:10
    // is Monday.
    [
      'early on Saturday',
      'weekend',
      '2027-01-08T23:10:00.000+0000',
      '2027-01-08T23:50:00.000+0000',
    ],
    ['early on Monday', undefined, '2027-01-10T23:10:00.000+0000', '2027-01-10T23:50:00.000+0000'],
    [
      'with the end before the start',
      'order',
      '2027-01-08T09:00:00.000Z',
      '2027-01-08T08:50:00.000+0000',
    ],
    ['past midnight', undefined, '2027-01-07T22:40:00.000Z', '2027-01-07T23:20:00.000Z'],
    [
      'with the same start and end',
      undefined,
      '2027-01-08T09:00:00.000Z',
      '2027-01-08T09:00:00.000+0000',
    ],
  ])('a visit %s has the error "%s"', (_, error, StartDateTime, EndDateTime) =>
    expect(validateHours({ StartDateTime, EndDateTime }, dates)).toBe(error),
  );

  it('a visit keeps its local time when the user moves it from a day in summer time to a day in winter time', () => {
    const summer = {
      StartDateTime: '2026-10-23T22:30:00.000+0000',
      EndDateTime: '2026-10-23T23:10:00.000+0000',
    };
    const fields = dayAndHoursOf(summer, dates);
    expect(fields).toEqual({ day: '2026-10-24', start: '00:30', end: '01:10' });
    expect(visitHoursOf({ ...fields, day: '2026-10-26' }, dates)).toEqual({
      StartDateTime: '2026-10-25T23:30:00.000Z',
      EndDateTime: '2026-10-26T00:10:00.000Z',
    });
  });

  it.each([
    ['2027-01-08T09:30', '2027-01-08T08:30:00.000Z', '2027-01-08T09:10:00.000Z', undefined],
    ['2027-01-08T23:20', '2027-01-08T22:20:00.000Z', '2027-01-07T23:00:00.000Z', 'order'],
    [undefined, '', '', 'missing'],
  ])(
    'a 40-minute visit planned for %s starts at "%s" and ends at "%s" in the org\'s format',
    (date, StartDateTime, EndDateTime, error) => {
      const hours = hoursFrom(date, 40, dates);
      expect(hours).toEqual({ StartDateTime, EndDateTime });
      expect(validateHours(hours, dates)).toBe(error);
    },
  );
});
