import { inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { homeAccount } from '../../models/home-account';
import { SegmentacionDataService } from '../../services/data/segmentacion-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { homeAccountOf } from './home-rows';

/** Creates the data for the account cards of the home page, from the accounts and their segmentations. */
@Injectable({ providedIn: 'root' })
export class HomeRowsService {
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly fronts = this.picklistOf('KX_fld_frente__c');
  private readonly executions = this.picklistOf('KX_fld_ejecucion__c');

  rowOf(account: Account): homeAccount {
    const segmentation = this.segmentations.getSegmentacionByPdv(account.Id);
    const labels = { fronts: this.fronts(), executions: this.executions() };
    return homeAccountOf(account, segmentation, labels);
  }

  private picklistOf(field: string) {
    return inject(PicklistsService).of(this.segmentations.apiName, field);
  }
}
