import { parseQuery, type Query } from '@jetstreamapp/soql-parser-js';
import { OrgError } from '../errors';

export const malformed = (message: string) => new OrgError(400, 'MALFORMED_QUERY', message);

export function parse(soql: string): Query {
  try {
    return parseQuery(soql);
  } catch (error) {
    throw malformed(`${(error as Error).message}: ${soql}`);
  }
}
