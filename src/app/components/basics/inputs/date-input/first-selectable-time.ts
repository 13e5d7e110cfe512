const twoDigits = (part: number) => String(part).padStart(2, '0');

/**
 * Returns the first time that the user can select and that is not before `time` or `first`. If there is none
 * until midnight, returns the latest selectable time of the day. Times are in the format HH:mm.
 */
export function firstSelectableTime(time: string, first: string, minutes?: number[]): string {
  const earliest = time > first ? time : first;
  const [hour, minute] = earliest.split(':').map(Number);
  if (!minutes?.length) return earliest;
  const nextMinute = minutes.find((candidate) => candidate >= minute);
  if (nextMinute !== undefined) return `${twoDigits(hour)}:${twoDigits(nextMinute)}`;
  return hour < 23
    ? `${twoDigits(hour + 1)}:${twoDigits(minutes[0])}`
    : `23:${twoDigits(minutes.at(-1)!)}`;
}
