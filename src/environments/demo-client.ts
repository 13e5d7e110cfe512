/** The connected app of the simulated org. It opens no other org. */
export const demoClient = {
  id: 'demo.' + '3MVGvelmo0'.repeat(8),
  secret: '0123456789ABCDEF'.repeat(4),
};
