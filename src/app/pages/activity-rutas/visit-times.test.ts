/*
 * Checks that the local day and hours of a route line become the right UTC times, across time
 * zones, the start of summer time and midnight.
 */
import { lineOf } from '../../models/route';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { visitTimes } from './visit-times';

describe('Visit of a route line', () => {
  afterEach(() => vi.unstubAllEnvs());

  it.each([
    ['Europe/Madrid', '2026-05-04', '1', '09:00', '09:40', '05-04T07:00', '05-04T07:40'],
    ['Europe/Madrid', '2026-05-04', '5', '09:00', '09:40', '05-08T07:00', '05-08T07:40'],
    // Summer time begins on 29 March 2026: the first of these two weeks is before it, the second one after
    // it.
    ['Europe/Madrid', '2026-03-23', '5', '09:00', '09:40', '03-27T08:00', '03-27T08:40'],
    ['Europe/Madrid', '2026-03-30', '1', '09:00', '09:40', '03-30T07:00', '03-30T07:40'],
    ['Europe/Madrid', '2026-05-04', '5', '23:30', '00:10', '05-08T21:30', '05-08T22:10'],
    ['Atlantic/Canary', '2026-05-04', '3', '00:00', '00:40', '05-05T23:00', '05-05T23:40'],
  ])(
    'gets the right UTC times (time zone: %s, week of %s, day %s, from %s to %s)',
    (zone, week, dia, horaInicio, horaFin, ...times) => {
      // Local dates depend on the time zone of the process, so set it before any date is
      // calculated.
      vi.stubEnv('TZ', zone);
      const line = { ...lineOf(), dia, horaInicio, horaFin };
      // The week is given as its Monday at 17:30, and this time of day must not affect the result.
      // In the last row, Wednesday 00:00 in the Canaries is UTC+1, hence 23:00 UTC on Tuesday.
      expect(visitTimes(line, `${week}T17:30:00`, new DateUtilsService())).toEqual(
        times.map((time) => `2026-${time}:00.000Z`),
      );
    },
  );
});
