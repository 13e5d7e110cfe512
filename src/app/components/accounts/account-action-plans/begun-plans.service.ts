import { inject, Injectable } from '@angular/core';
import type { ActionPlan } from '../../../models/action-plan';
import type { Waiting } from '../../../models/pending-change';
import { copyOf, originalOf } from '../../../models/record';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { Begun } from '../../../services/saving/begun';
import { changedFields } from './plan-fields';

/** Plans as the user is writing them. Whoever leaves without being asked, as by the menu, finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunPlansService extends Begun<ActionPlan> {
  private readonly plans = inject(AccountActionPlansService);

  protected override describe = (plan: ActionPlan, key: string): Waiting | undefined => {
    if (!this.isWritten(key)) return undefined;
    const name = this.plans.titleOf(plan);
    return { id: plan.Id, object: 'Plan de acción', name, isNew: !originalOf(plan) };
  };

  /** A plan is known by its id, and a new one by what it is for. */
  isWritten(key: string): boolean {
    const plan = this.records.get(key);
    return !!plan && !!Object.keys(changedFields(plan, originalOf(plan))).length;
  }

  /** A copy of a stored plan for the screen: what the user has written, and all else as the org has it by now. */
  edited(stored: ActionPlan): ActionPlan {
    const plan = this.of(stored.Id!, () => copyOf(stored));
    const original = originalOf(plan)!;
    const changes = changedFields(plan, original);
    Object.assign(original, stored);
    return Object.assign(plan, stored, changes);
  }

  /** A stored plan that was only read comes from the store the next time. */
  endUnchanged(key: string): void {
    const plan = this.records.get(key);
    if (plan && originalOf(plan) && !this.isWritten(key)) this.end(key);
  }
}
