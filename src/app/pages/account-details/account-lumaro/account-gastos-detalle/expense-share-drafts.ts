import { Injectable } from '@angular/core';
import type { GastoExcepcionalDetalle, ListedExpense } from '../../../../models/expense';
import type { PendingDraft } from '../../../../models/pending-change';
import { EditDrafts } from '../../../../services/saving/edit-drafts';

interface ExpenseShareDraft {
  reparto: {
    /** ID of the account on whose page the user has opened the expense. */
    accountId: string;
    /** Name under which the page "Sincronizar" lists the unsaved changes. */
    name: string;
    /** Products that the user has added to the expense, and products whose share the user has changed. */
    lines: GastoExcepcionalDetalle[];
  };
}

/**
 * Unsaved changes to the division of exceptional expenses among products, by expense ID. They are kept when
 * the user leaves the page.
 */
@Injectable({ providedIn: 'root' })
export class ExpenseShareDrafts extends EditDrafts<ExpenseShareDraft> {
  protected override describe = (
    _id: string,
    { reparto }: Partial<ExpenseShareDraft>,
  ): PendingDraft | undefined => reparto && { object: 'Reparto de gasto', name: reparto.name };

  /**
   * Discards unsaved changes to expenses that were deleted in the org. `gastos` are the remaining expenses of
   * the account.
   */
  forgetDeleted(accountId: string, gastos: ListedExpense[]): void {
    for (const [id, { reparto }] of this.drafts())
      if (reparto?.accountId === accountId && !gastos.some((gasto) => gasto.id === id))
        this.forget(id);
  }
}
