import type { Event } from '../../../../models/event';
import type { DateUtilsService, DateValue } from '../../../../services/utils/date-utils.service';

/** From when to when a visit goes, as the org takes it. What is not known yet is an empty text. */
export type VisitHours = Pick<Event, 'StartDateTime' | 'EndDateTime'>;

export const areSameHours = (one: VisitHours, other?: VisitHours) =>
  one.StartDateTime === other?.StartDateTime && one.EndDateTime === other.EndDateTime;

/** The same as the user reads it: a day on this tablet, and two hours of that day. */
export interface DayAndHours {
  day: string;
  start: string;
  end: string;
}

/** What keeps a visit from taking place then, the first thing first. */
export function obstacleOf(
  hours: VisitHours,
  dates: DateUtilsService,
): 'missing' | 'weekend' | 'order' | undefined {
  if (!hours.StartDateTime || !hours.EndDateTime) return 'missing';
  if (dates.isWeekend(hours.StartDateTime)) return 'weekend';
  return endsBeforeStart(hours, dates) ? 'order' : undefined;
}

export const endsBeforeStart = (hours: VisitHours, dates: DateUtilsService) =>
  dates.compareDates(hours.StartDateTime, hours.EndDateTime) === 1;

export const dayAndHoursOf = (hours: VisitHours, dates: DateUtilsService): DayAndHours => ({
  day: dates.getDayFromSFDate(hours.StartDateTime),
  start: dates.getHourFromSFDate(hours.StartDateTime),
  end: dates.getHourFromSFDate(hours.EndDateTime),
});

/** Both hours are on the same day, each with that day's offset. */
export function visitHoursOf(
  { day, start, end }: DayAndHours,
  dates: DateUtilsService,
): VisitHours {
  const at = (hour: string) => day && hour && dates.formatDateAndHourToSF(day, hour);
  return { StartDateTime: at(start), EndDateTime: at(end) };
}

/** The hours of a visit that starts then and takes so many minutes. */
export function hoursFrom(date: DateValue, minutes: number, dates: DateUtilsService): VisitHours {
  const day = dates.getDayFromSFDate(date);
  const start = dates.getHourFromSFDate(date);
  return visitHoursOf({ day, start, end: dates.addMinutesToTime(start, minutes) }, dates);
}
