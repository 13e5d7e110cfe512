import { inject, Injectable } from '@angular/core';
import { VolumenPotencial } from '../../models/potential-volume';
import { SavingService, type Task } from '../saving/saving.service';
import { generateLocalId } from '../utils/local-id';

const newVolumeFields: (keyof VolumenPotencial)[] = [
  'KX_fld_jm__c',
  'KX_fld_jm2__c',
  'KX_fld_tipo__c',
  'KX_fld_pdv__c',
  'KX_fld_volumen__c',
  'RecordTypeId',
];

/**
 * Creates potential volumes, which say how many litres of a product a point of sale could buy in a year.
 * Screens read the existing ones from the org when they need them.
 */
@Injectable({ providedIn: 'root' })
export class VolumenPotencialDataService {
  readonly apiName = 'KX_obj_volPotencial__c';

  private readonly saving = inject(SavingService);

  /** Returns a new, unsaved potential volume. Its ID is temporary, until the org gives it another one. */
  createVolumenPotencialObject(): VolumenPotencial {
    return new VolumenPotencial({
      Id: generateLocalId(),
      __local__: true,
      __locally_created__: true,
      attributes: { type: this.apiName },
    });
  }

  create(volume: VolumenPotencial, task: Task): Promise<boolean> {
    return this.saving.create(this.apiName, volume, task, newVolumeFields);
  }
}
