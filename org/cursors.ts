import { OrgError } from './errors';
import { runQuery, type Result } from './soql/query';
import type { Records } from './records';

const kept = 500;

/** Answers of queries, page by page. A page can be asked for at any time and more than once. */
export class Cursors {
  private readonly results = new Map<string, { result: Result; size: number }>();
  private last = 0;

  query(records: Records, soql: string, sizeOf: (object: string) => number): object {
    const result = runQuery(records, soql);
    const size = sizeOf(result.object);
    if (result.rows.length <= size) return page(result, '', 0, size);

    const locator = `01g${(++this.last).toString().padStart(12, '0')}AAA`;
    this.results.set(locator, { result, size });
    if (this.results.size > kept) this.results.delete(this.results.keys().next().value!);
    return page(result, locator, 0, size);
  }

  page(address: string): object {
    const [locator, offset] = address.split('-');
    const found = this.results.get(locator);
    const from = Number(offset);
    if (!found || !(from >= 0))
      throw new OrgError(400, 'INVALID_QUERY_LOCATOR', `invalid query locator: ${address}`);
    return page(found.result, locator, from, found.size);
  }
}

function page({ rows, record }: Result, locator: string, from: number, size: number): object {
  const next = from + size;
  const done = next >= rows.length;
  return {
    totalSize: rows.length,
    done,
    ...(done ? {} : { nextRecordsUrl: `/services/data/v53.0/query/${locator}-${next}` }),
    records: rows.slice(from, next).map(record),
  };
}
