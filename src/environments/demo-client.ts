/** Connected app of the simulated org. Its ID and secret are useless for any other org. */
export const demoClient = {
  id: 'demo.' + '3MVGvelmo0'.repeat(8),
  secret: '0123456789ABCDEF'.repeat(4),
};
