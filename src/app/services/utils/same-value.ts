/** Whether two values are equal for the org, which trims texts and has its own format for times. */
export const isSameValue = (one: unknown, other: unknown) => stored(one) === stored(other);

function stored(value: unknown): string {
  const text = String(value ?? '').trim();
  return /^\d{4}-\d\d-\d\dT/.test(text) ? `${Date.parse(text)}` : text;
}
