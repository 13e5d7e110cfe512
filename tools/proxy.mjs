/** Settings with which the development server forwards the application's requests to the simulated org. */
const org = { target: process.env.VELMO_ORG, changeOrigin: false };

export default {
  '/services': org,
  '/links': org,
  '/documentos': org,
  '/servlet': org,
  '/tfwebapi': org,
  '/_org': org,
};
