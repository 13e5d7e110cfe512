import { demoClient } from './demo-client';
import type { Settings } from './settings';

const { origin } = location;

/** Settings for the simulated org, which also serves the application. */
export const environment: Settings = {
  production: false,
  sfUrl: `${origin}/services/oauth2/token`,
  sfClientId: demoClient.id,
  sfClientSecret: demoClient.secret,
  apiUrl: `${origin}/services`,
  fileDownloadUrl: origin,
  documentUrl: origin,
  recordPageUrl: `${origin}/links/`,
  scorecardUrl: `${origin}/links/scorecard`,
  sellInUrl: `${origin}/links/sell-in`,
  sellOutUrl: `${origin}/links/sell-out`,
  mapReportUrl: `${origin}/links/mapa`,
  mapPictureUrl: './assets/icon/powerBI.png',
};
