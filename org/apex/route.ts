import type { Org } from '../org';

export interface ApexRequest {
  org: Org;
  method: string;
  /** Decoded segments of the path after the service's name. */
  path: string[];
  /** Query string after the question mark, still encoded. */
  queryText: string;
  query: URLSearchParams;
  body: unknown;
  userId: string;
}

/** Service of the org. Its return value becomes the response's JSON. */
export type ApexRoute = (request: ApexRequest) => unknown;
