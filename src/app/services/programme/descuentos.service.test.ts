/*
 * Checks that the store filters on each read, so a flag set later on a listed discount keeps it
 * out of the next list.
 */
import { TestBed } from '@angular/core/testing';
import { DescuentosService } from './descuentos.service';

it('A discount is no longer listed after it was added to a commercial policy', () => {
  const store = TestBed.inject(DescuentosService);
  store.setDescuentos([{ Id: '1' }, { Id: '2', Lum_fld_PoliticaCreada__c: true }, { Id: '3' }]);
  const [first, last] = store.getDescuentos();
  expect([first.Id, last.Id]).toEqual(['1', '3']);

  first.Lum_fld_PoliticaCreada__c = true;
  expect(store.getDescuentos()).toEqual([last]);
});
