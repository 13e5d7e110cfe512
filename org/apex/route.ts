import type { Org } from '../org';

export interface ApexRequest {
  org: Org;
  method: string;
  /** What follows the route's name, segment by segment, decoded. */
  path: string[];
  /** The text behind the question mark, as it came. */
  queryText: string;
  query: URLSearchParams;
  body: unknown;
  userId: string;
}

/** What it returns becomes the answer's JSON. */
export type ApexRoute = (request: ApexRequest) => unknown;
