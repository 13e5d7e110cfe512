/** Settings of a build for the org that it works with. */
export interface Settings {
  /** False in a build for a sandbox or for the simulated org. */
  production: boolean;
  /** The org's OAuth 2.0 token endpoint. */
  sfUrl: string;
  sfClientId: string;
  sfClientSecret: string;
  /** Base address of the org's instance, ending in "/services". */
  apiUrl: string;
  /** Scheme and host from which the org serves files, such as visit reports. */
  fileDownloadUrl: string;
  /** Scheme and host of the org's documents on profiles and channels. */
  documentUrl: string;
  /** Address of the org's record pages, ending in "/". */
  recordPageUrl: string;
  /** Addresses of the reports on distributors and of the map, and the picture of the map's button. */
  scorecardUrl: string;
  sellInUrl: string;
  sellOutUrl: string;
  mapReportUrl: string;
  mapPictureUrl: string;
  /**
   * Address of the trade-marketing service, ending in "/". Only used if the org has no link to the service.
   * All three settings are optional, because everyone with a copy of the build can read them.
   */
  tradeServiceUrl?: string;
  tradeServiceUser?: string;
  tradeServicePassword?: string;
}
