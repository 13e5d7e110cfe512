import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { AccountActionPlansService } from './account-action-plans.service';

describe('reading the plans again', () => {
  const org = useOrg();
  let store: AccountActionPlansService;

  beforeEach(() => {
    store = TestBed.inject(AccountActionPlansService);
    store.setPlanesDeAccion([{ Id: 'gone' }, { Id: 'local_1' }]);
  });

  it('takes them from every page, keeps what the org does not have, and tells the lists', async () => {
    const plans = await org.client.records('Velmo_obj_planDeAccion__c');
    await org.client.steer({ pageSize: { Velmo_obj_planDeAccion__c: 2 } });
    expect(plans.length).toBeGreaterThan(2);
    await store.getPlansFromSf();
    expect(store.getPlanesDeAccion().map(({ Id }) => Id)).toEqual([
      ...plans.map(({ Id }) => Id),
      'local_1',
    ]);
    expect(store.updatePlans.value).toBe(true);
  });

  it.each(Object.entries(failures))(
    'changes nothing when the request is %s',
    async (_, failure) => {
      await org.answer('planDeAccion', failure);
      await expect(store.getPlansFromSf()).rejects.toThrow();
      expect(store.getPlanesDeAccion()).toHaveLength(2);
      expect(store.updatePlans.value).toBe(false);
    },
  );
});
