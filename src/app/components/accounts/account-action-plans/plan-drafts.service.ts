import { inject, Injectable } from '@angular/core';
import type { ActionPlan } from '../../../models/action-plan';
import type { PendingDraft } from '../../../models/pending-change';
import { copyOf, originalOf, refreshCopy } from '../../../models/record';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { NewRecordDrafts } from '../../../services/saving/new-record-drafts';
import { changedFields } from './plan-fields';

/**
 * Drafts of action plans. A draft keeps the user's text if they leave the plan without saving it, for example
 * through the menu. The text is there when they open the plan again.
 */
@Injectable({ providedIn: 'root' })
export class PlanDraftsService extends NewRecordDrafts<ActionPlan> {
  private readonly events = inject(EventDataService);
  private readonly plans = inject(AccountActionPlansService);

  protected override describe = (key: string, plan: ActionPlan): PendingDraft | undefined => {
    if (!this.hasUnsavedText(key)) return undefined;
    const name = this.plans.titleOf(plan);
    return { id: plan.Id, object: 'Plan de acción', name, isNew: !originalOf(plan) };
  };

  /** Keeps the draft of a new plan if its visit was closed, because the plan belongs to the distributor. */
  override forgetRecord(id: string): void {
    if (!this.events.findAlive(id)) super.forgetRecord(id);
  }

  /**
   * Whether an action plan has unsaved text. `key` is the ID of the plan. For a new plan, which has no ID
   * yet, it is the ID of the visit or distributor for which the user is writing the plan.
   */
  hasUnsavedText(key: string): boolean {
    const plan = this.records.get(key);
    return !!plan && !!Object.keys(changedFields(plan, originalOf(plan))).length;
  }

  /**
   * Returns the draft of an action plan that the org already has. Fields that the user has not changed get
   * their current values from the in-memory store.
   */
  draftOf(storedPlan: ActionPlan): ActionPlan {
    const plan = this.of(storedPlan.Id!, () => copyOf(storedPlan));
    refreshCopy(plan, storedPlan);
    return plan;
  }

  /** Discards the draft of an action plan that the org already has, if the user has changed nothing. */
  discardUnchanged(key: string): void {
    const plan = this.records.get(key);
    if (plan && originalOf(plan) && !this.hasUnsavedText(key)) this.end(key);
  }
}
