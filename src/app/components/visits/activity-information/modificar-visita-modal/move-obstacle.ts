import { subDays } from 'date-fns';
import type { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { obstacleOf, type VisitHours } from '../../../basics/inputs/day-and-hours/visit-hours';

/** The last day that is too early, although the calendar offers it. */
export const tooEarly = (dates: DateUtilsService) => dates.getDayFromSFDate(subDays(new Date(), 7));

/** What the user reads of a visit that cannot be moved to these hours; they are known. */
export function moveObstacleOf(hours: VisitHours, dates: DateUtilsService): string | undefined {
  const obstacle = obstacleOf(hours, dates);
  if (obstacle === 'weekend') return 'Fuera de horario comercial';
  if (dates.getDayFromSFDate(hours.StartDateTime) <= tooEarly(dates))
    return 'La fecha no puede ser inferior a 7 días naturales';
  return obstacle && 'Hora de fin anterior a hora de inicio';
}
