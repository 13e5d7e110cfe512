import { inject, Injectable } from '@angular/core';
import type { Waiting } from '../../../../models/pending-change';
import { Begun } from '../../../../services/begun';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import type { ConditionForm } from './condition-form';

/** Conditions as the user is writing them. Whoever looks at something else finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunConditionsService extends Begun<ConditionForm> {
  private readonly conditions = inject(TradeConditionDataService);
  private readonly accounts = inject(AccountDataService);

  protected override describe = (form: ConditionForm): Waiting | undefined => {
    if (!form.isWritten()) return undefined;
    const { Id: id, Name, Cuenta__c } = form.condition;
    const name = Name || this.accounts.getAccountName(Cuenta__c);
    return { id, object: 'Condición Comercial', name, isNew: !this.conditions.find(id) };
  };

  /** What was only read comes from the store the next time. */
  endUnchanged(key: string): void {
    if (!this.records.get(key)?.isWritten()) this.end(key);
  }
}
