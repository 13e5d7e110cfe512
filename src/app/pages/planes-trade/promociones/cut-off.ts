import type { HorasCorte } from '../../../services/trade/trade-refresh.service';

const hour = 3_600_000;
const day = 24 * hour;

/**
 * Returns the hour of a time such as "13:15:30", and the milliseconds from midnight to this time. Ignores the
 * seconds.
 */
function partsOf(time: string): { hours: number; start: number } {
  const hours = Number(time.slice(0, 2));
  return { hours, start: hours * hour + Number(time.slice(3, 5)) * 60_000 };
}

/**
 * Whether users can request promotional material at the time `now`. Requests are blocked every day from
 * `inicio` to `fin`, including both moments. These two times are in UTC+1, also in summer. If `fin` has an
 * earlier hour than `inicio`, it is on the next day.
 */
export function sePuedeImplementar(now: Date, { inicio, fin }: HorasCorte): boolean {
  const [first, last] = [partsOf(inicio), partsOf(fin)];
  const end = last.start + (last.hours < first.hours ? day : 0);
  const time = (now.getTime() + hour) % day;
  // Users can't request promotional material for some hours of each day. These hours can last past midnight.
  // Therefore, check those that start today, and also those that started yesterday.
  return ![time, time + day].some((elapsed) => first.start <= elapsed && elapsed <= end);
}
