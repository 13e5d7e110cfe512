import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { syncDownCase } from '../../constants/downloads';
import type { Row } from '../../models/record';
import { Case } from '../../models/support-case';
import { HttpService } from '../http.service';
import { queryOf } from '../utils/download-query';
import { RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

/** The signed-in user's requests to the service desk. */
@Injectable({ providedIn: 'root' })
export class CaseDataService extends RecordStore<Case> {
  readonly apiName = 'Case';
  protected readonly type = Case;

  readonly setCases = this.set;
  readonly getCases = this.list;

  /** True when a request was sent, until the support page has read the list again. */
  readonly refreshCases = new BehaviorSubject(false);

  private readonly http = inject(HttpService);
  private readonly users = inject(UserDataService);

  createCase(): Case {
    const request = this.create();
    request.Status = '1';
    request.Velmo_fld_idVelmo__c = request.Id;
    request.CreatedDate = this.dates.formatCreatedDated();
    return request;
  }

  downloadCases(): Promise<Row[]> {
    return this.http.getAll(queryOf(syncDownCase, this.users.userId));
  }
}
