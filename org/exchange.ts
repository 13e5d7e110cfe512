/** Request to the simulated org or to one of the other simulated sites. */
export interface Request {
  method: string;
  /** Path without the query string, still encoded. */
  path: string;
  /** Query string after the question mark, still encoded. */
  queryText: string;
  headers: Record<string, string | string[] | undefined>;
  bodyText: string;
}

export interface Answer {
  status: number;
  /** Content of the response. Sent as JSON unless `type` is set. */
  body?: unknown;
  type?: string;
}

export const authorizationOf = ({ headers }: Request) => String(headers['authorization'] ?? '');

/** Decodes percent-encoded characters. Invalid escapes stay as they are. */
export function decode(text: string): string {
  return text.replace(/(%[0-9a-f]{2})+/gi, (escapes) => {
    try {
      return decodeURIComponent(escapes);
    } catch {
      return escapes;
    }
  });
}

/** Returns the decoded address of a request. */
export const readableAddress = ({ path, queryText }: Request) =>
  decode(path) + (queryText && `?${decode(queryText.replaceAll('+', ' '))}`);
