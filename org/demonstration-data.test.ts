import { describe, expect, it, vi } from 'vitest';
import * as downloads from '../src/app/constants/downloads';
import { queryOf } from '../src/app/services/utils/download-query';
import { demoUsers } from './data/organisation';
import { startOrg } from './testing';
import { plansByBrand } from './trade-plans';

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
        const page = await query(decodeURIComponent(queryOf(download, userId)));
        expect(page, download.soupName).toMatchObject({ records: { 0: {} } });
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

  it.each([
    ['in a usual week', '2027-05-12T12:00'],
    ['late on the last day of February', '2027-02-28T23:40'],
    ['on the first of January', '2027-01-01T00:10'],
  ])('has no user with two visits at the same time: %s', async (_, now) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    await org.steer({ data: 'demo' });
    vi.useRealTimers();
    const fields = ['OwnerId', 'StartDateTime', 'EndDateTime', 'Subject'];
    const visits = (await org.records('Event', ...fields)).map((visit) =>
      fields.map((field) => String(visit[field])),
    );
    const sorted = visits.toSorted((one, other) => (one.join() < other.join() ? -1 : 1));
    const overlaps = sorted.filter(
      ([owner, start], index) => owner === sorted[index - 1]?.[0] && start < sorted[index - 1][2],
    );
    expect(overlaps).toEqual([]);
  });

  it('has discounts in policy lines that add up as displayed, with three decimals', async () => {
    await org.steer({ data: 'demo' });
    const discounts = (await org.records('Lum_obj_politicacomercial__c')).flatMap((line) =>
      Object.entries(line).filter(
        ([field, amount]) =>
          typeof amount === 'number' && /(porcentaje|eurolitro|eurounidad)__c$/i.test(field),
      ),
    );
    expect(discounts.length).toBeGreaterThan(0);
    expect(discounts.filter(([, amount]) => Number(Number(amount).toFixed(3)) !== amount)).toEqual(
      [],
    );
  });

  it('has budgets that are not larger than the budgets to which they belong', async () => {
    const budgets = plansByBrand('PH-1000').flatMap(({ acciones }) =>
      acciones.flatMap(({ tiposAccion }) =>
        tiposAccion.flatMap(({ tiposPresupuesto }) =>
          tiposPresupuesto.map(({ nivelesPresupuesto: levels }) =>
            levels.map(({ presupuestos }) => presupuestos),
          ),
        ),
      ),
    );
    expect(budgets.length).toBeGreaterThan(0);
    for (const [office, outlet] of budgets)
      for (const [total, part] of [office, outlet, [office[0], outlet[0]]])
        for (const amount of ['asignado', 'gastado'] as const)
          expect(part[amount], JSON.stringify([total, part])).toBeLessThan(total[amount]);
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
