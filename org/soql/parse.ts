import { parseQuery, type Query } from '@jetstreamapp/soql-parser-js';
import { OrgError } from '../errors';

export const malformed = (message: string) => new OrgError(400, 'MALFORMED_QUERY', message);

export function parse(soql: string): Query {
  try {
    return parseQuery(soql);
  } catch (error) {
    const position = errorPosition(soql, (error as Error).message);
    const token = /^\S+/.exec(soql.slice(position))?.[0];
    throw malformed(
      `unexpected ${token ? `token: '${token}'` : 'end of query'} at position ${position}: ${soql}`,
    );
  }
}

const tokens = /'(?:[^'\\]|\\.)*'|[\w.:+-]+|\S/g;

/**
 * Returns the position of a syntax error. The parser often names the text that it can't read, but not its
 * position. In this case, the beginning of the query is parsed, one word longer each time, until that fails.
 */
function errorPosition(soql: string, message: string): number {
  const offset = /at offset: (\d+)/.exec(message);
  if (offset) return Number(offset[1]);

  const readTokens: RegExpMatchArray[] = [];
  for (const token of soql.matchAll(tokens)) {
    readTokens.push(token);
    const culprit = unreadableText(soql.slice(0, token.index + token[0].length));
    if (culprit) return readTokens.findLast(([text]) => text === culprit)?.index ?? token.index;
  }
  return soql.length;
}

/**
 * Returns the text that the parser can't read. Returns undefined if the query is valid, or if only its end is
 * missing.
 */
function unreadableText(soql: string): string | undefined {
  try {
    parseQuery(soql);
    return undefined;
  } catch (error) {
    const match = /found(?: -->|:) '?(.*?)'?(?: <--)?$/s.exec((error as Error).message);
    return match?.[1] || undefined;
  }
}
