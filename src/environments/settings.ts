/** What a build knows of the org that it works with. */
export interface Settings {
  /** False in a build for a sandbox or for the simulated org. */
  production: boolean;
  /** The org's OAuth 2.0 token endpoint. */
  sfUrl: string;
  sfClientId: string;
  sfClientSecret: string;
  /** Base address of the org's instance, ending in "/services". */
  apiUrl: string;
  /** Scheme and host from which the org serves files, visit reports among them. */
  fileDownloadUrl: string;
  /** Scheme and host of the org's documents on profiles and channels. */
  documentUrl: string;
  /** Address of the org's record pages, ending in "/". */
  recordPageUrl: string;
  /** Reports on distributors, and the map with the picture that leads to it. */
  scorecardUrl: string;
  sellInUrl: string;
  sellOutUrl: string;
  mapReportUrl: string;
  mapPictureUrl: string;
  /**
   * The trade-marketing service, its address ending in "/", where the org has no link of its own to it. A build can
   * do without: what it is given, everybody with a copy of it can read.
   */
  tradeServiceUrl?: string;
  tradeServiceUser?: string;
  tradeServicePassword?: string;
}
