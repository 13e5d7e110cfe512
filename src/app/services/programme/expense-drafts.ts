import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import type { PendingDraft } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { roundTo } from '../utils/numbers';

interface ExpenseDraft {
  /** New exceptional expense as the user has entered it. The org hasn't accepted it yet. */
  expense: GastoExcepcional;
  /**
   * Expense as it was last sent to the org. Removed when the account's expenses have been read again, because
   * their list shows whether the org has created it.
   */
  sentExpense?: GastoExcepcional;
  /**
   * IDs of the account's expenses when their list was last read. A newly created expense has an ID that isn't
   * among them.
   */
  listedIds: string[];
}

/**
 * Unsaved new exceptional expenses, one for each account. If the response to such an expense is lost, only
 * the account's list of expenses shows whether the org has created it.
 */
@Injectable({ providedIn: 'root' })
export class ExpenseDrafts extends NewRecordDrafts<ExpenseDraft> {
  /**
   * IDs of expenses in the org that are known to have been sent from this tablet. The list of a distributor
   * also contains the expenses of its points of sale. Without these IDs, a new expense of a point of sale
   * could be mistaken for one of the distributor with the same content.
   */
  private readonly matchedIds = new Set<string>();

  private readonly accounts = inject(AccountDataService);

  protected override describe = (
    accountId: string,
    { expense }: ExpenseDraft,
  ): PendingDraft | undefined => {
    const nameParts = [this.accounts.getAccountName(accountId), expense.detalle];
    return expense.detalle
      ? { object: 'Gasto excepcional', name: nameParts.filter(Boolean).join(', '), isNew: true }
      : undefined;
  };

  ofAccount(id: string): ExpenseDraft {
    return this.of(id, () => ({ expense: new GastoExcepcional(), listedIds: [] }));
  }

  /** Stores the expense that is about to be sent, and lists it as a pending change. */
  startSending(id: string, expense: GastoExcepcional): void {
    const draft = this.ofAccount(id);
    this.end(id);
    this.of(id, () => ({ ...draft, expense }));
  }

  /** Returns a copy of the account's unsaved expense, or an empty expense if there is none. */
  nuevoGasto(id: string): GastoExcepcional {
    return { ...this.ofAccount(id).expense };
  }

  /** Discards the account's draft of an expense, for example because the org has created the expense. */
  forget(id: string): void {
    this.ofAccount(id).expense = new GastoExcepcional();
  }

  /**
   * Whether the response to the account's new expense was lost, so that it is unknown whether the org has
   * created the expense.
   */
  isUnconfirmed(id: string): boolean {
    const { sentExpense, expense } = this.ofAccount(id);
    return sentExpense === expense;
  }

  /**
   * Searches the account's list of expenses for the new expense that was last sent. `isNewlyConfirmed` is
   * true if the list shows that the org has created this expense although the response was lost. `duplicates`
   * are further copies of the expense, which exist if the browser has repeated the request.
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
