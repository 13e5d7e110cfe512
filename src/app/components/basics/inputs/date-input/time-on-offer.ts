const two = (part: number) => String(part).padStart(2, '0');

/**
 * Returns the first selectable time from `time` or `first` on, whichever is later. If the day has none left,
 * returns its last one. Times are HH:mm.
 */
export function firstSelectableTime(time: string, first: string, minutes?: number[]): string {
  const from = time > first ? time : first;
  const [hour, minute] = from.split(':').map(Number);
  if (!minutes?.length) return from;
  const next = minutes.find((offered) => offered >= minute);
  if (next !== undefined) return `${two(hour)}:${two(next)}`;
  return hour < 23 ? `${two(hour + 1)}:${two(minutes[0])}` : `23:${two(minutes.at(-1)!)}`;
}
