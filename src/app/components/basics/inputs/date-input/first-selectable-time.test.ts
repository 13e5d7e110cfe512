import { firstSelectableTime } from './first-selectable-time';

const tenMinuteSteps = [0, 10, 20, 30, 40, 50];

it.each([
  ['09:35', '00:00', undefined, '09:35'],
  ['09:35', '00:00', tenMinuteSteps, '09:40'],
  ['09:55', '00:00', tenMinuteSteps, '10:00'],
  ['08:00', '09:30', tenMinuteSteps, '09:30'],
  ['23:55', '00:00', tenMinuteSteps, '23:50'],
])(
  'Time picker opened at %s, for times from %s on and the minutes %j: preselects %s',
  (now, first, minutes, expected) =>
    expect(firstSelectableTime(now, first, minutes)).toBe(expected),
);
