import type { Event } from '../../../../models/event';
import type { DateUtilsService, DateValue } from '../../../../services/utils/date-utils.service';

/** Start and end of a visit in the org's format. They are empty texts if they are unknown. */
export type VisitHours = Pick<Event, 'StartDateTime' | 'EndDateTime'>;

export const areSameHours = (one: VisitHours, other?: VisitHours) =>
  one.StartDateTime === other?.StartDateTime && one.EndDateTime === other.EndDateTime;

/** Day, start and end of a visit as the user sees them, in the time zone of the tablet. */
export interface DayAndHours {
  day: string;
  start: string;
  end: string;
}

/**
 * Returns the first reason why the start and the end of a visit are invalid: one of them is missing, the
 * visit is on a weekend, or it ends before its start. Returns undefined if both are valid.
 */
export function validateHours(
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

/** Converts a day, a start and an end from the tablet's time zone to the org's format. */
export function visitHoursOf(
  { day, start, end }: DayAndHours,
  dates: DateUtilsService,
): VisitHours {
  const toOrgTime = (hour: string) => day && hour && dates.formatDateAndHourToSF(day, hour);
  return { StartDateTime: toOrgTime(start), EndDateTime: toOrgTime(end) };
}

/** Returns the start and the end of a visit that starts at `date` and lasts for the given minutes. */
export function hoursFrom(date: DateValue, minutes: number, dates: DateUtilsService): VisitHours {
  const day = dates.getDayFromSFDate(date);
  const start = dates.getHourFromSFDate(date);
  return visitHoursOf({ day, start, end: dates.addMinutesToTime(start, minutes) }, dates);
}
