import { parseQuery, type Query } from '@jetstreamapp/soql-parser-js';
import { OrgError } from '../errors';

export const malformed = (message: string) => new OrgError(400, 'MALFORMED_QUERY', message);

export function parse(soql: string): Query {
  try {
    return parseQuery(soql);
  } catch (error) {
    const at = errorPosition(soql, (error as Error).message);
    const found = /^\S+/.exec(soql.slice(at))?.[0];
    throw malformed(
      `unexpected ${found ? `token: '${found}'` : 'end of query'} at position ${at}: ${soql}`,
    );
  }
}

const tokens = /'(?:[^'\\]|\\.)*'|[\w.:+-]+|\S/g;

/**
 * Returns the position of a syntax error. The parser often names only the text that it can't read, so the
 * query is parsed again, one word longer each time, until that fails.
 */
function errorPosition(soql: string, message: string): number {
  const offset = /at offset: (\d+)/.exec(message);
  if (offset) return Number(offset[1]);

  const read: RegExpMatchArray[] = [];
  for (const token of soql.matchAll(tokens)) {
    read.push(token);
    const culprit = unreadableText(soql.slice(0, token.index + token[0].length));
    if (culprit) return read.findLast(([text]) => text === culprit)?.index ?? token.index;
  }
  return soql.length;
}

/** Returns the text that the parser can't read, or undefined if the query is valid or merely incomplete. */
function unreadableText(soql: string): string | undefined {
  try {
    parseQuery(soql);
    return undefined;
  } catch (error) {
    const found = /found(?: -->|:) '?(.*?)'?(?: <--)?$/s.exec((error as Error).message);
    return found?.[1] || undefined;
  }
}
