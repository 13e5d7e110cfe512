import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import type { PendingDraft } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { roundTo } from '../utils/numbers';

interface ExpenseDraft {
  /** Expense in the form, which the org hasn't accepted yet. */
  expense: GastoExcepcional;
  /** Expense as it was last sent. Removed after the account's list has been read again. */
  sentExpense?: GastoExcepcional;
  /** IDs of the expenses in the account's last list. They existed before the new expense was sent. */
  listedIds: string[];
}

/**
 * Drafts of new expenses, one for each account. The org's service can't look up an expense by a key of the
 * application. After a lost response, only the account's list shows whether the org created it.
 */
@Injectable({ providedIn: 'root' })
export class ExpenseDrafts extends NewRecordDrafts<ExpenseDraft> {
  /**
   * IDs of created expenses that were already matched with a draft. The list of a distributor also contains
   * the new expenses of its points of sale, which can have the same content.
   */
  private readonly matchedIds = new Set<string>();

  private readonly accounts = inject(AccountDataService);

  protected override describe = (
    { expense }: ExpenseDraft,
    accountId: string,
  ): PendingDraft | undefined => {
    const nameParts = [this.accounts.getAccountName(accountId), expense.detalle];
    return expense.detalle
      ? { object: 'Gasto excepcional', name: nameParts.filter(Boolean).join(', '), isNew: true }
      : undefined;
  };

  ofAccount(id: string): ExpenseDraft {
    return this.of(id, () => ({ expense: new GastoExcepcional(), listedIds: [] }));
  }

  /** Notes the expense that the user is sending. It is pending from now on. */
  startSending(id: string, expense: GastoExcepcional): void {
    const draft = this.ofAccount(id);
    this.end(id);
    this.of(id, () => ({ ...draft, expense }));
  }

  /** Returns a copy of the account's draft for the form, or an empty expense. */
  nuevoGasto(id: string): GastoExcepcional {
    return { ...this.ofAccount(id).expense };
  }

  /** Discards the draft, because the user has closed the form or the org has the expense. */
  forget(id: string): void {
    this.ofAccount(id).expense = new GastoExcepcional();
  }

  /** Whether the response to the sent expense was lost, so that the account's list has to be checked. */
  isUnconfirmed(id: string): boolean {
    const { sentExpense, expense } = this.ofAccount(id);
    return sentExpense === expense;
  }

  /**
   * Looks for the last sent expense in the account's list. Returns whether the org created it although the
   * response was lost, and duplicates that the org created because the browser repeated the request.
   */
  matchWithList(
    id: string,
    list: ListedExpense[],
  ): { isNewlyConfirmed: boolean; duplicates: ListedExpense[] } {
    const draft = this.ofAccount(id);
    const { sentExpense, listedIds } = draft;
    const [createdExpense, ...duplicates] = list.filter(
      (row) =>
        sentExpense &&
        !listedIds.includes(row.id) &&
        !this.matchedIds.has(row.id) &&
        isSameExpense(row, sentExpense),
    );
    const isNewlyConfirmed = !!createdExpense && this.isUnconfirmed(id);
    if (isNewlyConfirmed) this.forget(id);
    if (createdExpense) this.matchedIds.add(createdExpense.id);
    draft.sentExpense = undefined;
    draft.listedIds = list.map((row) => row.id);
    return { isNewlyConfirmed, duplicates };
  }
}

const codeFields = ['concepto', 'idDistribuidor', 'tipoGasto'] as const;

/** Whether a listed expense equals the sent one. The org rounds amounts to cents and trims texts. */
const isSameExpense = (row: ListedExpense, sent: GastoExcepcional) =>
  codeFields.every((name) => row[name] === sent[name]) &&
  `${row.detalle}`.trim() === sent.detalle.trim() &&
  roundTo(Number(row.importe), 2) === roundTo(Number(sent.importe), 2);
