import { sePuedeImplementar } from './cut-off';

// Times are in UTC, one hour behind the clock of the cut-off hours.
it.each([
  ['22:00', '06:00', '2026-01-15T20:59:59.999Z', true],
  ['22:00', '06:00', '2026-01-15T21:00:00Z', false],
  ['22:00', '06:00', '2026-01-15T22:30:00Z', false],
  ['22:00', '06:00', '2026-01-15T23:30:00Z', false],
  ['22:00', '06:00', '2026-01-16T05:00:00Z', false],
  ['22:00', '06:00', '2026-01-16T05:00:00.001Z', true],
  // On a summer evening in Madrid, local clocks show 22:30 and 23:00 at these times.
  ['22:00', '06:00', '2026-07-15T20:30:00Z', true],
  ['22:00', '06:00', '2026-07-15T21:00:00Z', false],
  ['23:00', '01:00', '2026-01-15T23:30:00Z', false],
  ['23:00', '01:00', '2026-01-16T00:00:01Z', true],
  ['22:00', '00:00', '2026-01-15T22:59:59Z', false],
  ['22:00', '00:00', '2026-01-15T23:00:01Z', true],
  ['13:15:30.000Z', '14:45:30.000Z', '2026-01-15T12:14:59Z', true],
  ['13:15:30.000Z', '14:45:30.000Z', '2026-01-15T12:15:00Z', false],
  ['13:15:30.000Z', '14:45:30.000Z', '2026-01-15T13:45:00Z', false],
  ['13:15:30.000Z', '14:45:30.000Z', '2026-01-15T13:45:01Z', true],
  // A window that starts and ends in the same hour never continues on the next day.
  ['14:30', '14:10', '2026-01-15T13:20:00Z', true],
  ['14:30', '14:10', '2026-01-15T13:40:00Z', true],
])(
  'Implementation requests: with a cut-off from %s to %s, a request at %s is allowed: %s',
  (inicio, fin, instant, isAllowed) => {
    expect(sePuedeImplementar(new Date(instant), { inicio, fin })).toBe(isAllowed);
  },
);
