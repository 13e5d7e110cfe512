import { addDays, isWeekend, nextMonday, startOfDay, subHours } from 'date-fns';

interface WorkingWeek {
  /** Days from Monday to Friday. */
  days: Date[];
  /** Index of today in the week, starting with 0 for Monday. Saturday is 5 and Sunday is 6. */
  today: number;
}

/** Returns the current working week. A day ends at 3:00, because some visits last past midnight. */
export function workingWeek(now: Date): WorkingWeek {
  const reference = subHours(now, 3);
  const today = (reference.getDay() + 6) % 7;
  const monday = addDays(startOfDay(reference), -today);
  return { days: [0, 1, 2, 3, 4].map((day) => addDays(monday, day)), today };
}

/** Returns a day in the week that users are planning: today or, on a weekend, next Monday. */
export const planningDay = (today: Date) => (isWeekend(today) ? nextMonday(today) : today);
