import { expect, test } from './fixtures';
import { measureAction } from './slow-line';

for (const { action, requestsInARow } of [
  { action: 'drop a card on the agenda', requestsInARow: [2] },
  { action: "plan a visit from an account's card", requestsInARow: [1] },
  // One request before the question whether to finish the visit, and two requests after it.
  { action: 'finish a visit', requestsInARow: [1, 2] },
  // The org is asked for duplicates of all new volumes at the same time.
  { action: 'import the sales report', requestsInARow: [4] },
] as const)
  test(`Slow line: to ${action}, the user waits only for the necessary requests`, async ({
    page,
    org,
  }) => {
    const waits = await measureAction(page, org, action);
    expect(waits.map(({ requests }) => requests)).toEqual(requestsInARow);
  });
