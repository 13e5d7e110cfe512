import { Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';
import { TradeCondition } from '../../models/trade-condition';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class TradeConditionDataService extends RecordStore<TradeCondition> {
  readonly apiName = 'Condiciones_comerciales__c';
  protected readonly type = TradeCondition;

  readonly setTradeConditions = this.set;

  getTradeConditionsByAccountId(id: string): TradeCondition[] {
    return this.by('Cuenta__c', id).filter(isAlive);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Condición Comercial', ({ Name }) => Name);
  }
}
