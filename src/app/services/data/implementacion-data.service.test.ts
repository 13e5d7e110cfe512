import { TestBed } from '@angular/core/testing';
import { AccountDataService } from './account-data.service';
import { ImplementacionDataService } from './implementacion-data.service';

it('Store of installations: finds the installations of a point of sale, and lists their pending changes under the name of the point of sale', async () => {
  await TestBed.inject(AccountDataService).setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
  const store = TestBed.inject(ImplementacionDataService);
  store.setImplementaciones([
    { Id: '1', Velmo_fld_cuenta__c: 'sol' },
    { Id: '2', Velmo_fld_cuenta__c: 'luna' },
    { Id: '3', Velmo_fld_cuenta__c: 'sol' },
  ]);
  expect(store.getImplementacionesByPdv('sol').map(({ Id }) => Id)).toEqual(['1', '3']);

  for (const implementation of store.getImplementaciones().slice(0, 2))
    store.noteRefused(implementation, 'update');
  expect(store.getRecordsToSync().map(({ object, name }) => [object, name])).toEqual([
    ['Implementación', 'Bar Sol'],
    ['Implementación', ''],
  ]);
});
