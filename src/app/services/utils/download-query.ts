import { syncDownCase, syncDownMatrizDescuento, type Download } from '../../constants/downloads';
import { soqlText } from './soql-text';

/** What a download asks for. Two queries depend on the user; their definitions stay as they are. */
export function queryOf(download: Download, userId: string): string {
  const { query } = download.target;
  const user = soqlText(userId);
  if (download === syncDownCase) return `${query} WHERE CreatedById = ${user}`;
  if (download === syncDownMatrizDescuento) return query.replace("'{userId}'", () => user);
  return query;
}
