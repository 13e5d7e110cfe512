/** Settings that make the development server forward requests for the org to the simulated one. */
const org = { target: process.env.VELMO_ORG, changeOrigin: false };

export default {
  '/services': org,
  '/links': org,
  '/documentos': org,
  '/servlet': org,
  '/tfwebapi': org,
  '/_org': org,
};
