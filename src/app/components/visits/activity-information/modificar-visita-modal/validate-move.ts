import { subDays } from 'date-fns';
import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { validateHours, type VisitHours } from '../../../basics/inputs/day-and-hours/visit-hours';

/**
 * Returns the last day to which a visit can't be moved any more, which is a week ago. The calendar still
 * offers this day, but the user gets an error message if they choose it.
 */
export const lastBlockedDay = (dates: DateUtilsService) =>
  dates.getDayFromSFDate(subDays(new Date(), 7));

/**
 * Returns the reason why a visit can't be moved to the given hours, or undefined if it can. The hours must
 * have a start and an end.
 */
export function validateMove(hours: VisitHours, dates: DateUtilsService): string | undefined {
  const error = validateHours(hours, dates);
  if (error === 'weekend') return 'Fuera de horario comercial';
  if (dates.getDayFromSFDate(hours.StartDateTime) <= lastBlockedDay(dates))
    return 'La fecha no puede ser inferior a 7 días naturales';
  return error && 'Hora de fin anterior a hora de inicio';
}
