import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { AccountActionPlansService } from './account-action-plans.service';

describe('Action plan store', () => {
  const org = useOrg();
  let store: AccountActionPlansService;

  beforeEach(() => {
    store = TestBed.inject(AccountActionPlansService);
    store.setPlanesDeAccion([{ Id: 'gone' }, { Id: 'local_1' }]);
  });

  it('refreshes all plans, keeps new plans that the org does not have yet, and makes the list on the screen reload', async () => {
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
    'keeps its plans if the download fails: %s',
    async (_, failure) => {
      await org.answer('planDeAccion', failure);
      await expect(store.getPlansFromSf()).rejects.toThrow();
      expect(store.getPlanesDeAccion()).toHaveLength(2);
    },
  );
});
