import { inject, Injectable } from '@angular/core';
import { addDays } from 'date-fns';
import { RecurrenciaVisitaDistribuidor } from '../../models/distributor-recurrence';
import type { SincroRecord } from '../../models/pending-change';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/** In-memory store of the recurring visits to distributors. */
@Injectable({ providedIn: 'root' })
export class RecurrenciaVisitaDistService extends RecordStore<RecurrenciaVisitaDistribuidor> {
  readonly apiName = 'Velmo_obj_recurrenciaVisitas__c';
  protected readonly type = RecurrenciaVisitaDistribuidor;

  readonly setVisitas = this.set;

  private readonly accounts = inject(AccountDataService);

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Recurrencia', (visit) =>
      this.accounts.getAccountName(visit.Velmo_fld_distribuidor__c ?? ''),
    );
  }

  /** Returns a sales manager's recurring visits to distributors that are overdue or due within a week. */
  getVisitasRecurrenciaDistribuidor(owner: string): RecurrenciaVisitaDistribuidor[] {
    const limit = addDays(new Date(), 7);
    return this.findBy('Velmo_fld_gestorComercial__c', owner).filter(
      (visit) =>
        isAlive(visit) &&
        visit.Velmo_fld_recurrencia__c &&
        this.dates.getDateFromString(visit.Velmo_fld_fechaAlerta__c) <= limit,
    );
  }
}
