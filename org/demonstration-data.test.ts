import { describe, expect, it, vi } from 'vitest';
import * as downloads from '../src/app/constants/downloads';
import { queryOf } from '../src/app/services/utils/download-query';
import { demoUsers } from './data/organisation';
import { startOrg } from './testing';

const { org, query } = await startOrg();

describe('Demo data', () => {
  it.each(demoUsers)(
    'has records for every sign-in download of the user $name',
    async ({ username, password }) => {
      await org.steer({ data: 'demo' });
      const { body } = await org.signIn(username, password);
      const userId = String(body['id']).split('/').at(-1)!;
      for (const download of Object.values(downloads)) {
        // The discount matrix belongs to distributors, and only the first demo user manages distributors.
        const isForManager = download === downloads.syncDownMatrizDescuento;
        if (isForManager && username !== demoUsers[0].username) continue;
        const { totalSize } = await query(decodeURIComponent(queryOf(download, userId)));
        expect(totalSize, download.soupName).toBeGreaterThan(0);
      }
    },
  );

  it('has no visit with two equal results, because the application forbids it', async () => {
    await org.steer({ data: 'demo' });
    const results = (await org.records('Velmo_obj_resultados__c')).map((result) =>
      [result['Name'], result['Velmo_fld_resultado__c']].join(),
    );
    expect(results.filter((result, index) => results.indexOf(result) < index)).toEqual([]);
  });

  it('has the same visits, no matter on which day of the week the org is started', async () => {
    const visitsOn = async (day: string) => {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T12:00`) });
      await org.steer({ data: 'demo' });
      vi.useRealTimers();
      return (await org.records('Event')).map(({ Subject, StartDateTime, Velmo_fld_cuenta__c }) =>
        [Subject, StartDateTime, Velmo_fld_cuenta__c].join(),
      );
    };
    const mondayVisits = await visitsOn('2027-01-11');
    for (const day of ['2027-01-13', '2027-01-17'])
      expect(await visitsOn(day), day).toEqual(mondayVisits);
  });
});
