/** Returns a text as a value for a query, with quotes and escaped so that it can't change the query. */
export const soqlText = (value: string) => `'${value.replace(/['\\]/g, '\\$&')}'`;
