import { addDays } from 'date-fns';
import type { RutaPdv } from '../../models/route';
import type { DateUtilsService } from '../../services/utils/date-utils.service';

/**
 * Returns start and end of a route line in the given week, in the org's format. `week` can be any day of it.
 */
export function visitTimes(
  { dia, horaInicio, horaFin }: RutaPdv,
  week: string,
  dates: DateUtilsService,
): [string, string] {
  const toOrgTime = (date: Date, hour: string) =>
    dates.formatDateAndHourToSF(dates.getDayFromSFDate(date), hour);
  const day = addDays(dates.getMonday(week), (Number(dia) || 1) - 1);
  // An end that is not later than the start belongs to the next day.
  return [
    toOrgTime(day, horaInicio),
    toOrgTime(horaFin > horaInicio ? day : addDays(day, 1), horaFin),
  ];
}
