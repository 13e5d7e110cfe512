import { TestBed } from '@angular/core/testing';
import { VolumenPotencialDataService } from './volumen-potencial-data.service';

it('makes an empty potential volume that the org does not have yet', () => {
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
  expect(service.createVolumenPotencialObject().Id).not.toBe(volume.Id);
});
