import { syncDownCase, syncDownMatrizDescuento, type Download } from '../../constants/downloads';
import { soqlText } from './soql-text';

/** Returns the query of a download. Inserts the user's ID into the two queries that need it. */
export function queryOf(download: Download, userId: string): string {
  const { query } = download.target;
  const user = soqlText(userId);
  if (download === syncDownCase) return `${query} WHERE CreatedById = ${user}`;
  if (download === syncDownMatrizDescuento) return query.replace("'{userId}'", () => user);
  return query;
}
