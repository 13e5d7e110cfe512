import { sePuedeImplementar } from './cut-off';

// Each test case has the start and the end of the daily period in which users can't request promotional
// material, and the time of a request. The period is in UTC+1, but the time of the request is in UTC. For
// example, 21:00 in UTC is 22:00 in UTC+1.
it.each([
  ['22:00', '06:00', '2026-01-15T20:59:59.999Z', true],
  ['22:00', '06:00', '2026-01-15T21:00:00Z', false],
  ['22:00', '06:00', '2026-01-15T22:30:00Z', false],
  ['22:00', '06:00', '2026-01-15T23:30:00Z', false],
  ['22:00', '06:00', '2026-01-16T05:00:00Z', false],
  ['22:00', '06:00', '2026-01-16T05:00:00.001Z', true],
  // In summer, clocks in Madrid are at UTC+2, but the daily period without requests stays in UTC+1. If it
  // starts at 22:00, users in Madrid can therefore request material until 23:00.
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
  // If the daily period without requests has its end before its start, but in the same hour, it is ignored.
  // Users can then always request material.
  ['14:30', '14:10', '2026-01-15T13:20:00Z', true],
  ['14:30', '14:10', '2026-01-15T13:40:00Z', true],
])(
  'Requests for promotional material: if they are blocked from %s to %s, a request at %s is allowed: %s',
  (inicio, fin, instant, isAllowed) => {
    expect(sePuedeImplementar(new Date(instant), { inicio, fin })).toBe(isAllowed);
  },
);
