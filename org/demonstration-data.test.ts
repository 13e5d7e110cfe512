import { describe, expect, it } from 'vitest';
import * as downloads from '../src/app/constants/downloads';
import { queryOf } from '../src/app/services/utils/download-query';
import { demoUsers } from './data/organisation';
import { startOrg } from './testing';

const { org, query } = await startOrg();

describe('demonstration data', () => {
  it.each(demoUsers)('has something in every list for $name', async ({ username, password }) => {
    await org.steer({ data: 'demo' });
    const { body } = await org.signIn(username, password);
    const userId = String(body['id']).split('/').at(-1)!;
    for (const download of Object.values(downloads)) {
      // The discount matrix belongs to the user who manages the distributors.
      const isForManager = download === downloads.syncDownMatrizDescuento;
      if (isForManager && username !== demoUsers[0].username) continue;
      const { totalSize } = await query(decodeURIComponent(queryOf(download, userId)));
      expect(totalSize, download.soupName).toBeGreaterThan(0);
    }
  });
});
