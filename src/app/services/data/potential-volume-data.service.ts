import { inject, Injectable } from '@angular/core';
import { VolumenPotencial } from '../../models/potential-volume';
import { GeneralUtilsService } from '../utils/general-utils.service';

/** Potential volumes are read when a screen needs them; no store holds them. */
@Injectable({ providedIn: 'root' })
export class VolumenPotencialDataService {
  private readonly utils = inject(GeneralUtilsService);

  /** A new record with a local id. */
  createVolumenPotencialObject(): VolumenPotencial {
    return new VolumenPotencial({
      Id: this.utils.generateLocalId(),
      __local__: true,
      __locally_created__: true,
      attributes: { type: 'KX_obj_volPotencial__c' },
    });
  }
}
