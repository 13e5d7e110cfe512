import { addDays, isWeekend, nextMonday, startOfDay, subHours } from 'date-fns';

interface WorkingWeek {
  /** Monday to Friday. */
  days: Date[];
  /** Today's place in the week, which is past the last day on a weekend. */
  today: number;
}

/** The week that goes on. A day ends at three in the morning: some visits do not end before. */
export function workingWeek(now: Date): WorkingWeek {
  const reference = subHours(now, 3);
  const today = (reference.getDay() + 6) % 7;
  const monday = addDays(startOfDay(reference), -today);
  return { days: [0, 1, 2, 3, 4].map((day) => addDays(monday, day)), today };
}

/** A day of the week that users plan: on a weekend, the coming Monday. */
export const planningDay = (today: Date) => (isWeekend(today) ? nextMonday(today) : today);
