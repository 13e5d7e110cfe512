import { Injectable } from '@angular/core';
import { VolumenPotencial } from '../../models/potential-volume';
import { generateLocalId } from '../utils/local-id';

/** Potential volumes are read when a screen needs them; no store holds them. */
@Injectable({ providedIn: 'root' })
export class VolumenPotencialDataService {
  /** A new record with a local id. */
  createVolumenPotencialObject(): VolumenPotencial {
    return new VolumenPotencial({
      Id: generateLocalId(),
      __local__: true,
      __locally_created__: true,
      attributes: { type: 'KX_obj_volPotencial__c' },
    });
  }
}
