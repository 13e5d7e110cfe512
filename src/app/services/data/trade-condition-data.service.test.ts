import { TestBed } from '@angular/core/testing';
import { TradeConditionDataService } from './trade-condition-data.service';

it('Store of trade conditions: finds the conditions of an account, and shows their names in the list of pending changes', () => {
  const store = TestBed.inject(TradeConditionDataService);
  store.setTradeConditions([
    { Id: '1', Name: 'CC-1', Cuenta__c: 'sol' },
    { Id: '2', Name: 'CC-2', Cuenta__c: 'luna' },
    { Id: '3', Name: 'CC-3', Cuenta__c: 'sol' },
  ]);
  store.noteRefused(store.find('3')!, 'deletion');
  const conditions = store.getTradeConditionsByAccountId('sol');
  expect(conditions.map(({ Id }) => Id)).toEqual(['1', '3']);
  expect(store.getRecordsToSync()).toEqual([
    expect.objectContaining({ object: 'Condición Comercial', name: 'CC-3', operation: 'Borrar' }),
  ]);
});
