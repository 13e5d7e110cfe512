import { addDays, parse, parseISO, startOfISOWeek } from 'date-fns';
import type { RutaPdv } from '../../models/route';

/** Start and end of a route's line in the week of that day, as the org takes them. */
export function hoursOf({ dia, horaInicio, horaFin }: RutaPdv, week: string): [string, string] {
  const day = addDays(startOfISOWeek(parseISO(week)), (Number(dia) || 1) - 1);
  const start = parse(horaInicio, 'HH:mm', day);
  // An end that is not later than the start is on the next day.
  const end = parse(horaFin, 'HH:mm', horaFin > horaInicio ? day : addDays(day, 1));
  return [start.toISOString(), end.toISOString()];
}
