import { OrgError } from './errors';
import { runQuery, type Result } from './soql/query';
import type { Records } from './records';

const maxResults = 500;
const fullPage = 2000;

/**
 * Keeps the results of queries, so that clients can fetch them page by page, in any order and repeatedly. If
 * a query selects several fields for long texts, its pages are small, and some are smaller than the first
 * page.
 */
export class Cursors {
  private readonly results = new Map<string, { result: Result; size: number }>();
  private lastNumber = 0;

  query(records: Records, soql: string, sizeOf: (object: string) => number | undefined): object {
    const result = runQuery(records, soql);
    const size = sizeOf(result.object) ?? (result.longTexts > 1 ? 200 : fullPage);
    if (result.rows.length <= size) return page(result, '', 0, size);

    const locator = `01g${(++this.lastNumber).toString().padStart(12, '0')}AAA`;
    this.results.set(locator, { result, size });
    if (this.results.size > maxResults) this.results.delete(this.results.keys().next().value!);
    return page(result, locator, 0, size);
  }

  page(address: string): object {
    const [locator, offset] = address.split('-');
    const cursor = this.results.get(locator);
    const from = Number(offset);
    if (!cursor || !(from >= 0))
      throw new OrgError(400, 'INVALID_QUERY_LOCATOR', `invalid query locator: ${address}`);
    return page(cursor.result, locator, from, cursor.size);
  }
}

function page({ rows, record }: Result, locator: string, from: number, size: number): object {
  const isShort = size < fullPage && Math.floor(from / size) % 2 === 1;
  const next = from + (isShort ? Math.max(1, size - Math.ceil(size / 10)) : size);
  const done = next >= rows.length;
  return {
    totalSize: rows.length,
    done,
    ...(done ? {} : { nextRecordsUrl: `/services/data/v53.0/query/${locator}-${next}` }),
    records: rows.slice(from, next).map(record),
  };
}
