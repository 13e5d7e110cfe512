import { format } from 'date-fns';
import { workingWeek } from './working-week';

it.each([
  ['Monday before 3:00', '2025-10-06T02:59', '2025-09-29', 6],
  ['Monday at 3:00', '2025-10-06T03:00', '2025-10-06', 0],
  ['Wednesday of a week in two months', '2025-10-01T12:00', '2025-09-29', 2],
  ['Saturday', '2025-10-04T12:00', '2025-09-29', 5],
])('Working week changes on Monday at 3:00: %s', (_, now, monday, today) => {
  const week = workingWeek(new Date(now));
  expect(format(week.days[0], 'yyyy-MM-dd')).toBe(monday);
  expect(week.days.map((day) => day.getDay())).toEqual([1, 2, 3, 4, 5]);
  expect(week.today).toBe(today);
});
