import type { Org } from '../org';

export interface ApexRequest {
  org: Org;
  method: string;
  /** Segments of the path after the name of the service, decoded. */
  path: string[];
  /** Query string without the question mark, still percent-encoded. */
  queryText: string;
  query: URLSearchParams;
  body: unknown;
  userId: string;
}

/** Function that simulates an Apex REST service. Its return value is sent as the JSON of the response. */
export type ApexRoute = (request: ApexRequest) => unknown;
