/** A text as a value in a query, quoted so that it cannot change what the query asks. */
export const soqlText = (value: string) => `'${value.replace(/['\\]/g, '\\$&')}'`;
