/*
 * Checks the blank record that stands for a potential volume until the org has stored it.
 */
import { TestBed } from '@angular/core/testing';
import { VolumenPotencialDataService } from './volumen-potencial-data.service';

it('A new potential volume is empty and has an ID that starts with "local_"', () => {
  const service = TestBed.inject(VolumenPotencialDataService);
  const volume = service.createVolumenPotencialObject();
  expect(volume).toMatchObject({
    Id: expect.stringMatching(/^local_\d{12}$/),
    KX_fld_volumen__c: '',
    attributes: { type: 'KX_obj_volPotencial__c' },
    __local__: true,
    __locally_created__: true,
    __locally_updated__: false,
  });
  expect(volume).not.toHaveProperty('fechaCreacion');
  // A second call must give another ID, or two unsaved volumes could be mistaken for each other.
  expect(service.createVolumenPotencialObject().Id).not.toBe(volume.Id);
});
