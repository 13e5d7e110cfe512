/**
 * Returns a text in quotes for use in a query. Escapes characters with which the text could change the query.
 */
export const soqlText = (value: string) => `'${value.replace(/['\\]/g, '\\$&')}'`;
