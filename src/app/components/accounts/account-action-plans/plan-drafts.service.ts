import { inject, Injectable } from '@angular/core';
import type { ActionPlan } from '../../../models/action-plan';
import type { PendingDraft } from '../../../models/pending-change';
import { copyOf, originalOf } from '../../../models/record';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { NewRecordDrafts } from '../../../services/saving/new-record-drafts';
import { changedFields } from './plan-fields';

/**
 * Drafts of action plans. If the user leaves a plan through the menu, Velmo doesn't ask them to save it. The
 * draft then keeps the text until they open the plan again.
 */
@Injectable({ providedIn: 'root' })
export class PlanDraftsService extends NewRecordDrafts<ActionPlan> {
  private readonly plans = inject(AccountActionPlansService);

  protected override describe = (plan: ActionPlan, key: string): PendingDraft | undefined => {
    if (!this.hasUnsavedText(key)) return undefined;
    const name = this.plans.titleOf(plan);
    return { id: plan.Id, object: 'Plan de acción', name, isNew: !originalOf(plan) };
  };

  /**
   * Whether the draft has unsaved text. The key of a stored plan's draft is the plan's ID. The key of a new
   * plan's draft is the ID of the visit or distributor for which the user is writing it.
   */
  hasUnsavedText(key: string): boolean {
    const plan = this.records.get(key);
    return !!plan && !!Object.keys(changedFields(plan, originalOf(plan))).length;
  }

  /**
   * Returns the draft of a stored plan. Fields that the user has not changed get their current values from
   * the in-memory store.
   */
  draftOf(storedPlan: ActionPlan): ActionPlan {
    const plan = this.of(storedPlan.Id!, () => copyOf(storedPlan));
    const original = originalOf(plan)!;
    const changes = changedFields(plan, original);
    Object.assign(original, storedPlan);
    return Object.assign(plan, storedPlan, changes);
  }

  /** Discards the draft of a stored plan if the user has changed nothing. */
  discardUnchanged(key: string): void {
    const plan = this.records.get(key);
    if (plan && originalOf(plan) && !this.hasUnsavedText(key)) this.end(key);
  }
}
