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
    /** Lines that the user has changed or added. */
    lines: GastoExcepcionalDetalle[];
  };
}

/** Unsaved product shares by expense. They are kept while the user visits other pages. */
@Injectable({ providedIn: 'root' })
export class ExpenseShareDrafts extends EditDrafts<ExpenseShareDraft> {
  protected override describe = (
    _id: string,
    { reparto }: Partial<ExpenseShareDraft>,
  ): PendingDraft | undefined => reparto && { object: 'Reparto de gasto', name: reparto.name };

  /** Discards the unsaved shares of deleted expenses, which are missing in the account's list. */
  forgetDeleted(accountId: string, gastos: ListedExpense[]): void {
    for (const [id, { reparto }] of this.drafts())
      if (reparto?.accountId === accountId && !gastos.some((gasto) => gasto.id === id))
        this.forget(id);
  }
}
