type Value = string | number | boolean | undefined;

/** Returns encoded URL parameters, each preceded by "&". */
export const addressParameters = (values: Record<string, Value>) =>
  Object.entries(values)
    .map(([name, value = '']) => `&${name}=${encodeURIComponent(value)}`)
    .join('');
