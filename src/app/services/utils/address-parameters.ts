type Value = string | number | boolean | undefined;

/** Parameters as an address carries them, each behind an "&". */
export const addressParameters = (values: Record<string, Value>) =>
  Object.entries(values)
    .map(([name, value = '']) => `&${name}=${encodeURIComponent(value)}`)
    .join('');
