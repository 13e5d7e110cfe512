import { inject, Injectable } from '@angular/core';
import type { Waiting } from '../../../../models/pending-change';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { Begun } from '../../../../services/saving/begun';
import type { ConditionForm } from './condition-form';

/** Returns the key for the draft of a new condition. There is one draft for each account and type. */
export const keyOfNew = (account: string, type: string) => `${account} ${type}`;

/** Drafts of trade conditions. They are kept while the user looks at other pages. */
@Injectable({ providedIn: 'root' })
export class BegunConditionsService extends Begun<ConditionForm> {
  private readonly conditions = inject(TradeConditionDataService);

  protected override describe = (form: ConditionForm, key: string): Waiting | undefined => {
    if (!this.isWritten(key)) return undefined;
    const { condition } = form;
    const { Id: id } = condition;
    const name = this.conditions.titleOf(condition);
    return { id, object: 'Condición Comercial', name, isNew: !this.conditions.find(id) };
  };

  isWritten(key: string): boolean {
    return !!this.records.get(key)?.isWritten();
  }

  /** Removes a draft without changes, so that the form reads the condition from the store the next time. */
  endUnchanged(key: string): void {
    if (!this.isWritten(key)) this.end(key);
  }
}
