import { inject, Injectable } from '@angular/core';
import { syncDownImplementaciones } from '../../constants/downloads';
import type { SincroRecord } from '../../models/pending-change';
import { Implementacion } from '../../models/trade-marketing';
import { soqlText } from '../utils/soql-text';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

/** In-memory store of the installations: promotional material that was requested for points of sale. */
@Injectable({ providedIn: 'root' })
export class ImplementacionDataService extends RecordStore<Implementacion> {
  readonly apiName = 'Velmo_obj_implementacion__c';
  protected readonly type = Implementacion;

  readonly setImplementaciones = this.set;
  readonly getImplementaciones = this.list;

  private readonly accounts = inject(AccountDataService);
  private readonly users = inject(UserDataService);

  /** Refreshes all installations. Keeps the current ones if the request fails or returns none. */
  refresh(): Promise<void> {
    return this.refreshRecords('implementaciones', syncDownImplementaciones.target.query, false);
  }

  /**
   * Fetches the installations that the signed-in user has requested for a point of sale. Does not change the
   * store.
   */
  async fetchOwn(accountId: string): Promise<Implementacion[]> {
    const ownCondition = `Velmo_fld_cuenta__c = ${soqlText(accountId)} AND CreatedById = ${soqlText(this.users.userId)}`;
    const [fields] = syncDownImplementaciones.target.query.split(' FROM ');
    const rows = await this.http.getAll(
      `${fields} FROM ${this.apiName} WHERE ${ownCondition} ORDER BY Id`,
    );
    return rows.map((row) => new Implementacion(row));
  }

  getImplementacionesByPdv(id: string): Implementacion[] {
    return this.findBy('VELMO_fld_cuenta__c', id).filter(isAlive);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Implementación', ({ VELMO_fld_cuenta__c }) =>
      this.accounts.getAccountName(VELMO_fld_cuenta__c),
    );
  }
}
