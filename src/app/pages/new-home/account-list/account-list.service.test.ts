import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { homeAccount } from '../../../models/home-account';
import { useOrg } from '../../../../testing/org';
import { AccountListService } from './account-list.service';
import { OnlineFiltersService } from './online-filters.service';

describe('List of accounts on the home page', () => {
  const org = useOrg();

  it('returns to the previous filters after a failed search, even if no account matches the search text', async () => {
    const list = createEnvironmentInjector(
      [AccountListService, OnlineFiltersService],
      TestBed.inject(EnvironmentInjector),
    ).get(AccountListService);
    list.show([
      { name: 'Bar Sol', city: 'Alcorcón', idCRM: '500001', fechaAlta: '' } as homeAccount,
    ]);
    await org.answer('KX_obj_origen__c', { drop: true });
    list.setFilters({ origen: 'ZCRM', codOrigen: '7' });
    for (const text of ['nada así', '']) {
      list.inputSearchbar = text;
      await list.search();
    }
    expect(list.accounts.map(({ name }) => name)).toEqual(['Bar Sol']);
    expect(org.shownMessages).toHaveLength(1);
  });
});
