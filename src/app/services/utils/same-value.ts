/** Whether the org would store both values alike. It trims texts and writes times in its own format. */
export const isSameValue = (one: unknown, other: unknown) => stored(one) === stored(other);

function stored(value: unknown): string {
  const text = String(value ?? '').trim();
  return /^\d{4}-\d\d-\d\dT/.test(text) ? `${Date.parse(text)}` : text;
}
