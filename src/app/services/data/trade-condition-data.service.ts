import { inject, Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';
import { TradeCondition } from '../../models/trade-condition';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class TradeConditionDataService extends RecordStore<TradeCondition> {
  readonly apiName = 'Condiciones_comerciales__c';
  protected readonly type = TradeCondition;

  readonly setTradeConditions = this.set;

  private readonly accounts = inject(AccountDataService);

  getTradeConditionsByAccountId(id: string): TradeCondition[] {
    return this.findBy('Cuenta__c', id).filter(isAlive);
  }

  /** Returns the name of a trade condition or, if it has none, the name of its account. */
  titleOf({ Name, Cuenta__c }: TradeCondition): string {
    return Name || this.accounts.getAccountName(Cuenta__c);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Condición Comercial', (condition) => this.titleOf(condition));
  }
}
