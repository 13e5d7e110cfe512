import { inject, Injectable } from '@angular/core';
import type { PendingDraft } from '../../../../models/pending-change';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { NewRecordDrafts } from '../../../../services/saving/new-record-drafts';
import type { ConditionDraft } from './condition-draft';

/**
 * Returns the key of the draft for a new trade condition. There is one draft for each account and type of
 * condition: the brewer's or a competitor's.
 */
export const newDraftKey = (account: string, type: string) => `${account} ${type}`;

/** Drafts of trade conditions. They are kept while the user looks at other pages. */
@Injectable({ providedIn: 'root' })
export class ConditionDraftsService extends NewRecordDrafts<ConditionDraft> {
  private readonly conditions = inject(TradeConditionDataService);

  protected override describe = (key: string, draft: ConditionDraft): PendingDraft | undefined => {
    if (!this.hasChanges(key)) return undefined;
    const { condition } = draft;
    const { Id: id } = condition;
    const name = this.conditions.titleOf(condition);
    return { id, object: 'Condición Comercial', name, isNew: !this.conditions.find(id) };
  };

  hasChanges(key: string): boolean {
    return !!this.records.get(key)?.hasChanges();
  }

  /**
   * Removes the draft if the user has changed nothing in it. The form then shows the current condition when
   * the user reopens it.
   */
  discardUnchanged(key: string): void {
    if (!this.hasChanges(key)) this.end(key);
  }
}
