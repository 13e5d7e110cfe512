import type { HorasCorte } from '../../../services/trade/trade-refresh.service';

const hour = 3_600_000;
const day = 24 * hour;

/** What follows the minutes does not count. */
function partsOf(time: string): { hours: number; start: number } {
  const hours = Number(time.slice(0, 2));
  return { hours, start: hours * hour + Number(time.slice(3, 5)) * 60_000 };
}

/**
 * Whether an implementation can be asked for at that instant, which it cannot between the two hours, nor at either.
 * They are those of a clock that stands at UTC+1 in summer too. A window with an earlier hour at its end ends on the
 * next day.
 */
export function sePuedeImplementar(now: Date, { inicio, fin }: HorasCorte): boolean {
  const [first, last] = [partsOf(inicio), partsOf(fin)];
  const end = last.start + (last.hours < first.hours ? day : 0);
  const time = (now.getTime() + hour) % day;
  // In the window of today, or still in that of yesterday.
  return ![time, time + day].some((passed) => first.start <= passed && passed <= end);
}
