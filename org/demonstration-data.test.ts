import { describe, expect, it } from 'vitest';
import * as downloads from '../src/app/constants/downloads';
import { demoUsers } from './data/organisation';
import { startOrg } from './testing';

const { org, query } = await startOrg();

describe('demonstration data', () => {
  it.each(demoUsers)('has something in every list for $name', async ({ username, password }) => {
    await org.steer({ data: 'demo' });
    const { body } = await org.signIn(username, password);
    const userId = String(body['id']).split('/').at(-1)!;
    for (const download of Object.values(downloads)) {
      let soql = decodeURIComponent(download.target.query);
      if (download === downloads.syncDownCase) soql += ` WHERE CreatedById = '${userId}'`;
      // The discount matrix belongs to the user who manages the distributors.
      if (soql.includes('{userId}') && username !== demoUsers[0].username) continue;
      const { totalSize } = await query(soql.replace('{userId}', userId));
      expect(totalSize, download.soupName).toBeGreaterThan(0);
    }
  });
});
