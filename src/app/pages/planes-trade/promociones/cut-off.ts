import type { HorasCorte } from '../../../services/trade/trade-refresh.service';

const hour = 3_600_000;
const day = 24 * hour;

/**
 * Returns the hour of a time such as "13:15:30", and its milliseconds since midnight. Seconds are ignored.
 */
function partsOf(time: string): { hours: number; start: number } {
  const hours = Number(time.slice(0, 2));
  return { hours, start: hours * hour + Number(time.slice(3, 5)) * 60_000 };
}

/**
 * Whether implementations can be requested at this time. They can't from `inicio` to `fin`, including both.
 * These times are always in UTC+1, also in summer. If the end has an earlier hour, it is on the next day.
 */
export function sePuedeImplementar(now: Date, { inicio, fin }: HorasCorte): boolean {
  const [first, last] = [partsOf(inicio), partsOf(fin)];
  const end = last.start + (last.hours < first.hours ? day : 0);
  const time = (now.getTime() + hour) % day;
  // Check the window that starts today, and the one that started yesterday.
  return ![time, time + day].some((elapsed) => first.start <= elapsed && elapsed <= end);
}
