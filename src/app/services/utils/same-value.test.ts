import { isSameValue } from './same-value';

it.each([
  ['Ana Ruiz', 'ana ruiz', false],
  ['ana@bar.es', null, false],
  ['Ana@Bar.es', 'ana@bar.es', false],
  ['2026-05-01', '2026-05-01 10:00', false],
  // In Madrid, 1 May begins at 22:00 UTC.
  ['2026-05-01', '2026-04-30T22:00:00.000+0000', true],
  ['2026-05-01', '2026-05-01T00:00:00.000+0000', true],
  ['2026-05-01', '2026-05-01T22:00:00.000+0000', false],
  ['2026-05-01', '2026-05-02', false],
  ['2026-05-01', '', false],
  ['2026-05-01T08:00:00Z', '2026-05-01T08:00:00.000+0000', true],
  ['2026-05-01T08:00:00Z', '2026-05-01T09:00:00.000+0000', false],
])('The values "%s" and "%s" are equal for the org: %s', (one, other, expected) => {
  expect(isSameValue(one, other)).toBe(expected);
  expect(isSameValue(other, one)).toBe(expected);
});
