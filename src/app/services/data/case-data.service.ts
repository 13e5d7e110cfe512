import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { syncDownCase } from '../../constants/downloads';
import { Case } from '../../models/support-case';
import { queryOf } from '../utils/download-query';
import { RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

/** In-memory store of the signed-in user's requests to the service desk. */
@Injectable({ providedIn: 'root' })
export class CaseDataService extends RecordStore<Case> {
  readonly apiName = 'Case';
  protected readonly type = Case;

  readonly setCases = this.set;
  readonly getCases = this.list;

  /** True after the user has sent a support request, until the support page has refreshed its list. */
  readonly refreshCases = new BehaviorSubject(false);

  private readonly users = inject(UserDataService);

  override clear(): void {
    super.clear();
    this.refreshCases.next(false);
  }

  createCase(): Case {
    const request = this.create();
    request.Status = '1';
    request.Velmo_fld_idVelmo__c = request.Id;
    request.CreatedDate = this.dates.formatCreatedDated();
    return request;
  }

  /** Refreshes the list of the user's support requests. Rejects if the download fails. */
  downloadCases(): Promise<void> {
    return this.refreshRecords('case', queryOf(syncDownCase, this.users.userId));
  }
}
