import { Injectable } from '@angular/core';
import type { GastoExcepcionalDetalle, ListedExpense } from '../../../../models/expense';
import type { PendingDraft } from '../../../../models/pending-change';
import { EditDrafts } from '../../../../services/saving/edit-drafts';

interface ExpenseShareDraft {
  reparto: {
    /** ID of the account on whose page the user has changed the shares. */
    accountId: string;
    /** Name of the expense in the list of pending changes. */
    name: string;
    /** Lines with a product that the user has added, or whose share the user has changed. */
    lines: GastoExcepcionalDetalle[];
  };
}

/**
 * Unsaved shares of products in an exceptional expense, by expense ID. They are kept when the user leaves the
 * page.
 */
@Injectable({ providedIn: 'root' })
export class ExpenseShareDrafts extends EditDrafts<ExpenseShareDraft> {
  protected override describe = (
    _id: string,
    { reparto }: Partial<ExpenseShareDraft>,
  ): PendingDraft | undefined => reparto && { object: 'Reparto de gasto', name: reparto.name };

  /**
   * Discards the unsaved shares of deleted expenses. These are the expenses that the account's list no longer
   * has.
   */
  forgetDeleted(accountId: string, gastos: ListedExpense[]): void {
    for (const [id, { reparto }] of this.drafts())
      if (reparto?.accountId === accountId && !gastos.some((gasto) => gasto.id === id))
        this.forget(id);
  }
}
