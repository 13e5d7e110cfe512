import { addDays } from 'date-fns';
import type { RutaPdv } from '../../models/route';
import type { DateUtilsService } from '../../services/utils/date-utils.service';

/**
 * Returns the start and end of the visit for a route line, in the org's format. `week` can be any day of the
 * visit's week.
 */
export function visitTimes(
  { dia, horaInicio, horaFin }: RutaPdv,
  week: string,
  dates: DateUtilsService,
): [string, string] {
  const toOrgTime = (date: Date, hour: string) =>
    dates.formatDateAndHourToSF(dates.getDayFromSFDate(date), hour);
  const day = addDays(dates.getMonday(week), (Number(dia) || 1) - 1);
  // If the end is not later than the start, the visit ends on the next day.
  return [
    toOrgTime(day, horaInicio),
    toOrgTime(horaFin > horaInicio ? day : addDays(day, 1), horaFin),
  ];
}
