import { Injectable } from '@angular/core';
import type { GastoExcepcionalDetalle, ListedExpense } from '../../../../models/expense';
import type { Waiting } from '../../../../models/pending-change';
import { Drafts } from '../../../../services/saving/drafts';

interface ChangedExpense {
  reparto: {
    /** On whose page it was changed. */
    accountId: string;
    /** Tells the user which expense it is. */
    name: string;
    /** Those that were changed or added. */
    lines: GastoExcepcionalDetalle[];
  };
}

/** How the user has shared each expense out and not saved it, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class ChangedShares extends Drafts<ChangedExpense> {
  protected override describe = (
    _id: string,
    { reparto }: Partial<ChangedExpense>,
  ): Waiting | undefined => reparto && { object: 'Reparto de gasto', name: reparto.name };

  /** An expense that is not in the list of its account any more was deleted: nothing of it can be saved. */
  forgetDeleted(accountId: string, gastos: ListedExpense[]): void {
    for (const [id, { reparto }] of this.drafts())
      if (reparto?.accountId === accountId && !gastos.some((gasto) => gasto.id === id))
        this.forget(id);
  }
}
