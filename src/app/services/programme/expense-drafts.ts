import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import type { PendingDraft } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { roundTo } from '../utils/numbers';

interface ExpenseDraft {
  /** Exceptional expense in the form, which the org hasn't accepted yet. */
  expense: GastoExcepcional;
  /**
   * Expense as it was last sent to the org. Removed after the next successful download of the account's
   * expenses, which shows whether the org has created it.
   */
  sentExpense?: GastoExcepcional;
  /**
   * IDs of the account's expenses when they were last read. Only an expense with another ID can be the new
   * one.
   */
  listedIds: string[];
}

/**
 * Unsaved new exceptional expenses, one for each account. The org can't look up a new expense by its local
 * ID. After a lost response, only the list of the account's expenses shows whether the org has created the
 * expense.
 */
@Injectable({ providedIn: 'root' })
export class ExpenseDrafts extends NewRecordDrafts<ExpenseDraft> {
  /**
   * IDs of created expenses that were already recognized as the result of a request. The list of a
   * distributor also contains the new expenses of its points of sale. Without these IDs, such an expense
   * could be mistaken for an equal new expense of the distributor itself.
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

  /** Keeps the expense that is being sent, and lists it as a pending change. */
  startSending(id: string, expense: GastoExcepcional): void {
    const draft = this.ofAccount(id);
    this.end(id);
    this.of(id, () => ({ ...draft, expense }));
  }

  /** Returns a copy of the account's unsaved expense, or an empty expense if there is none. */
  nuevoGasto(id: string): GastoExcepcional {
    return { ...this.ofAccount(id).expense };
  }

  /** Discards the account's unsaved expense, because the user has given it up or the org has created it. */
  forget(id: string): void {
    this.ofAccount(id).expense = new GastoExcepcional();
  }

  /**
   * Whether the response to the sent expense was lost. It is then unknown whether the org has created the
   * expense.
   */
  isUnconfirmed(id: string): boolean {
    const { sentExpense, expense } = this.ofAccount(id);
    return sentExpense === expense;
  }

  /**
   * Looks in the list of the account's expenses for the one that was last sent. `isNewlyConfirmed` tells
   * whether the org has created it although the response was lost. `duplicates` are further copies, which
   * exist because the browser has repeated the request.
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

/**
 * Whether an expense from the org has the same content as the one that was sent. The org rounds amounts to
 * cents and removes spaces around texts.
 */
const isSameExpense = (row: ListedExpense, sent: GastoExcepcional) =>
  codeFields.every((name) => row[name] === sent[name]) &&
  `${row.detalle}`.trim() === sent.detalle.trim() &&
  roundTo(Number(row.importe), 2) === roundTo(Number(sent.importe), 2);
