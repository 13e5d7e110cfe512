import { inject, Injectable } from '@angular/core';
import { syncDownImplementaciones } from '../../constants/downloads';
import type { SincroRecord } from '../../models/pending-change';
import { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/** What was asked of the promotional sheets for each point of sale. */
@Injectable({ providedIn: 'root' })
export class ImplementacionDataService extends RecordStore<Implementacion> {
  readonly apiName = 'Velmo_obj_implementacion__c';
  protected readonly type = Implementacion;

  readonly setImplementaciones = this.set;
  readonly getImplementaciones = this.list;

  private readonly accounts = inject(AccountDataService);

  /** Reads all of them again. Without an answer they stay as they are. */
  refresh(): Promise<void> {
    return this.reread(syncDownImplementaciones.target.query, false);
  }

  getImplementacionesByPdv(id: string): Implementacion[] {
    return this.by('VELMO_fld_cuenta__c', id).filter(isAlive);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Implementación', ({ VELMO_fld_cuenta__c }) =>
      this.accounts.getAccountName(VELMO_fld_cuenta__c),
    );
  }
}
