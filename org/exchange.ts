/** Request to the simulated org, or to another simulated system such as the trade-marketing service. */
export interface Request {
  method: string;
  /** Path without the query string, still percent-encoded. */
  path: string;
  /** Query string without the question mark, still percent-encoded. */
  queryText: string;
  headers: Record<string, string | string[] | undefined>;
  bodyText: string;
}

export interface Answer {
  status: number;
  /** Content of the response. Sent as JSON, unless `type` has another media type. */
  body?: unknown;
  type?: string;
  /** Address to which the browser is redirected. */
  location?: string;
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

/** Returns the path and the query string of a request as readable text, without percent-encoding. */
export const readableAddress = ({ path, queryText }: Request) =>
  decode(path) + (queryText && `?${decode(queryText.replaceAll('+', ' '))}`);
