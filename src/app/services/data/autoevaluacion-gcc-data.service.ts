import { inject, Injectable } from '@angular/core';
import { syncDownAutoevaluacionGcc } from '../../constants/downloads';
import type { SincroRecord } from '../../models/pending-change';
import { AutoevaluacionGCC } from '../../models/segmentation';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/** In-memory store of the self-assessments: answers of GCC users to questions about their points of sale. */
@Injectable({ providedIn: 'root' })
export class AutoevaluacionGccDataService extends RecordStore<AutoevaluacionGCC> {
  readonly apiName = 'Velmo_obj_autoevaluaciongcc__c';
  protected readonly type = AutoevaluacionGCC;

  readonly setAutoevaluacionGCC = this.set;
  readonly getAutoevaluacionGCC = this.list;
  readonly createAutoevaluacionGCCObject = this.create;

  private readonly accounts = inject(AccountDataService);

  /**
   * Refreshes all answers of the self-assessments. If the request fails, rejects and keeps the current
   * answers.
   */
  refresh(): Promise<void> {
    return this.refreshRecords('autoevaluacionGcc', syncDownAutoevaluacionGcc.target.query);
  }

  getAutoevaluacionGCCByPdv(id: string): AutoevaluacionGCC[] {
    return this.findBy('Velmo_fld_pdv__c', id).filter(isAlive);
  }

  getAutoevaluacionByPregunta(id: string, value: string): AutoevaluacionGCC | undefined {
    return this.getAutoevaluacionGCCByPdv(id).find(
      ({ Velmo_fld_pregunta__c }) => Velmo_fld_pregunta__c === value,
    );
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Autoevaluación GCC', ({ Velmo_fld_pdv__c }) =>
      this.accounts.getAccountName(Velmo_fld_pdv__c),
    );
  }
}
