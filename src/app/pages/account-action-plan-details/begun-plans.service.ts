import { inject, Injectable } from '@angular/core';
import type { ActionPlan } from '../../models/action-plan';
import type { Waiting } from '../../models/pending-change';
import { copyOf } from '../../models/record';
import { Begun } from '../../services/begun';
import { AccountActionPlansService } from '../../services/data/account-action-plans.service';
import { isWritten } from './plan-fields';

/** Plans as the user is writing them. Whoever leaves without being asked, as by the menu, finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunPlansService extends Begun<ActionPlan> {
  private readonly plans = inject(AccountActionPlansService);

  protected override describe = (plan: ActionPlan): Waiting | undefined => {
    const id = plan.Id ?? '';
    const stored = this.plans.find(id);
    if (!isWritten(plan, stored)) return undefined;
    const name = plan.Velmo_fld_descripcion__c ?? '';
    return { id, object: 'Plan de acción', name, isNew: !stored };
  };

  /** A copy of a stored plan for the screen. It may have been mailed since the user began to write. */
  edited(stored: ActionPlan): ActionPlan {
    const { Velmo_fld_email__c, Velmo_fld_estadodeenvio__c, Velmo_fld_fechaultimoenvio__c } =
      stored;
    return Object.assign(
      this.of(stored.Id!, () => copyOf(stored)),
      { Velmo_fld_email__c, Velmo_fld_estadodeenvio__c, Velmo_fld_fechaultimoenvio__c },
    );
  }

  /** A stored plan that was only read comes from the store the next time. */
  endUnchanged(id: string): void {
    const plan = this.records.get(id);
    const stored = this.plans.find(id);
    if (plan && stored && !isWritten(plan, stored)) this.end(id);
  }
}
