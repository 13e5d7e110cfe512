import { parseQuery, type Query } from '@jetstreamapp/soql-parser-js';
import { OrgError } from '../errors';

export const malformed = (message: string) => new OrgError(400, 'MALFORMED_QUERY', message);

export function parse(soql: string): Query {
  try {
    return parseQuery(soql);
  } catch (error) {
    // If several texts would be valid, the parser lists them first. The text that it has found is in the last line.
    const reason = (error as Error).message.split('\n').at(-1);
    throw malformed(`${reason}: ${soql}`);
  }
}
