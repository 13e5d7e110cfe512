import { syncDownCase, syncDownMatrizDescuento, type Download } from '../../constants/downloads';
import { soqlText } from './soql-text';

/** Returns the query of a download. Two queries need the ID of the user. */
export function queryOf(download: Download, userId: string): string {
  const { query } = download.target;
  const user = soqlText(userId);
  if (download === syncDownCase) return `${query} WHERE CreatedById = ${user}`;
  if (download === syncDownMatrizDescuento) return query.replace("'{userId}'", () => user);
  return query;
}
