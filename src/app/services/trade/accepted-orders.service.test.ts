/*
 * Checks that a noted order number outlives the service instance that noted it, that a number from
 * the org takes precedence, and that both lengths of an ID lead to the same number. Both instances
 * share one map as their storage, which is the only way for the second to learn the number.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from '../../device/key-value';
import type { Row } from '../../models/record';
import { Implementacion } from '../../models/trade-marketing';
import { AcceptedOrdersService } from './accepted-orders.service';

it('The number of an accepted service order is still known after a restart of the application, until the org returns a number itself', async () => {
  const storedValues = new Map<string, unknown>();
  const storage = {
    getItem: async (key: string) => storedValues.get(key),
    setItem: async (key: string, value: unknown) => void storedValues.set(key, value),
  };
  TestBed.configureTestingModule({ providers: [{ provide: StorageService, useValue: storage }] });
  const implementation = {
    idImplementacion: 'a1',
    actividad: '',
    pedido: '',
    proyecto: '',
    contactDiaAnt: '',
  };
  const saved = { listaImplementaciones: [implementation], listaMateriales: [] };
  TestBed.inject(AcceptedOrdersService).note(saved, 'ODS-1');
  // `TestBed.inject` would return the existing singleton, which still has the number in memory.
  const restarted = TestBed.runInInjectionContext(() => new AcceptedOrdersService());
  const orderNumberOf = (row: Row) =>
    restarted.withOrder(new Implementacion(row)).Velmo_fld_codigoODSFrostel__c;
  // The constructor doesn't wait for `restore`, so the number is missing at first.
  await vi.waitFor(() => expect(orderNumberOf({ Id: 'a1' })).toBe('ODS-1'));
  expect(orderNumberOf({ Id: 'a1', Velmo_fld_codigoODSFrostel__c: 'ODS-2' })).toBe('ODS-2');
  expect(orderNumberOf({ Id: 'a2' })).toBe('');

  // The service that creates the installation may return its ID without the last three characters.
  implementation.idImplementacion = 'a1I000000000001';
  restarted.note(saved, 'ODS-3');
  expect(orderNumberOf({ Id: 'a1I000000000001AAA' })).toBe('ODS-3');
});
