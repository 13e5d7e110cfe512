/**
 * Sets the time zone of the tests to that of the tablets. The variable NOW also sets another date and time,
 * for example `NOW='2026-12-26 11:00' npm test`. The settings of each test runner import this file.
 */
declare global {
  /** Difference between the clock of the tests and the real time, in milliseconds. */
  var clockOffset: number | undefined;
}

/**
 * Shifts the clock of this process by the given number of milliseconds. Browser tests also run this function
 * in the browser, which has its own clock.
 */
export function shiftClock(offset: number): void {
  if (!offset) return;
  const RealDate = Date;
  const now = () => RealDate.now() + offset;
  // Delete `Temporal`, because the calendar would read the real date from it. Without `Temporal`, the
  // calendar uses `Date`.
  Reflect.deleteProperty(globalThis, 'Temporal');
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, args) => Reflect.construct(target, args.length ? args : [now()]),
    apply: () => new RealDate(now()).toString(),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
}

// Set the clock only once, because unit tests import this file again for each test file in the same process.
if (globalThis.clockOffset === undefined) {
  process.env['TZ'] = 'Europe/Madrid';
  // Run the tests at 9:00 if it is night. Velmo still shows the previous day until 3:00, and on Mondays the previous
  // week, so many tests wouldn't find their visits.
  const isNight = [23, 0, 1, 2].includes(new Date().getHours());
  const now = process.env['NOW'] ?? (isNight && new Date().setHours(9, 0));
  globalThis.clockOffset = now ? new Date(now).getTime() - Date.now() : 0;
  if (Number.isNaN(globalThis.clockOffset)) throw new Error(`NOW is not a date: ${now}`);
  shiftClock(globalThis.clockOffset);
}
