/** Settings of a build. They say which org the application connects to. */
export interface Settings {
  /** Whether the org is the company's real one, not a sandbox or the simulated org. */
  production: boolean;
  /** The org's OAuth 2.0 token endpoint. */
  sfUrl: string;
  sfClientId: string;
  /**
   * Secret for the sign-in with name and password. Without it, users sign in on the org's own page, and the
   * application doesn't know their password.
   */
  sfClientSecret?: string;
  /** Base address of the org, ending in "/services". */
  apiUrl: string;
  /** Scheme and host from which the org serves files, such as visit reports. */
  fileDownloadUrl: string;
  /** Scheme and host of the org's documents on profiles and channels. */
  documentUrl: string;
  /** Address of the org's record pages, ending in "/". */
  recordPageUrl: string;
  /**
   * Addresses of three reports on distributors and of a map, and the picture of the button that opens the
   * map.
   */
  scorecardUrl: string;
  sellInUrl: string;
  sellOutUrl: string;
  mapReportUrl: string;
  mapPictureUrl: string;
  /**
   * Address of the trade-marketing service, ending in "/". Only used if the org has no link to the service.
   * The address, the user and the password are optional, because everyone with a copy of the build can read
   * them.
   */
  tradeServiceUrl?: string;
  tradeServiceUser?: string;
  tradeServicePassword?: string;
}
