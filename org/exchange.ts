/** A request as it reaches the org or a site beside it. */
export interface Request {
  method: string;
  /** As it came, still encoded, without the query. */
  path: string;
  /** What follows the question mark, as it came. */
  queryText: string;
  headers: Record<string, string | string[] | undefined>;
  bodyText: string;
}

export interface Answer {
  status: number;
  /** Sent as JSON, or as it is when a type is named. */
  body?: unknown;
  type?: string;
}

export const authorizationOf = ({ headers }: Request) => String(headers['authorization'] ?? '');

/** Percent escapes as their characters; what is no escape stays as it is. */
export function decode(text: string): string {
  return text.replace(/(%[0-9a-f]{2})+/gi, (escapes) => {
    try {
      return decodeURIComponent(escapes);
    } catch {
      return escapes;
    }
  });
}

/** The address as a person would write it. */
export const readableAddress = ({ path, queryText }: Request) =>
  decode(path) + (queryText && `?${decode(queryText.replaceAll('+', ' '))}`);
