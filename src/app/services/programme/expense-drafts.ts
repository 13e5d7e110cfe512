import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import type { PendingDraft } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { rounded } from '../utils/numbers';

interface ExpenseDraft {
  /** Expense in the form, which the org hasn't accepted yet. */
  typed: GastoExcepcional;
  /** Expense as it was last sent. Removed after the account's list has been read again. */
  sent?: GastoExcepcional;
  /** IDs of the expenses in the account's last list. They existed before the new expense was sent. */
  listed: string[];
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
  private readonly made = new Set<string>();

  private readonly accounts = inject(AccountDataService);

  protected override describe = (
    { typed }: ExpenseDraft,
    accountId: string,
  ): PendingDraft | undefined => {
    const name = [this.accounts.getAccountName(accountId), typed.detalle];
    return typed.detalle
      ? { object: 'Gasto excepcional', name: name.filter(Boolean).join(', '), isNew: true }
      : undefined;
  };

  ofAccount(id: string): ExpenseDraft {
    return this.of(id, () => ({ typed: new GastoExcepcional(), listed: [] }));
  }

  /** Notes the expense that the user is sending. It is pending from now on. */
  begin(id: string, typed: GastoExcepcional): void {
    const begun = this.ofAccount(id);
    this.end(id);
    this.of(id, () => ({ ...begun, typed }));
  }

  /** Returns a copy of the account's draft for the form, or an empty expense. */
  nuevoGasto(id: string): GastoExcepcional {
    return { ...this.ofAccount(id).typed };
  }

  /** Discards the draft, because the user has closed the form or the org has the expense. */
  forget(id: string): void {
    this.ofAccount(id).typed = new GastoExcepcional();
  }

  /** Whether the response to the sent expense was lost, so that the account's list has to be checked. */
  isUnconfirmed(id: string): boolean {
    const { sent, typed } = this.ofAccount(id);
    return sent === typed;
  }

  /**
   * Looks for the last sent expense in the account's list. Returns whether the org created it although the
   * response was lost, and duplicates that the org created because the browser repeated the request.
   */
  matchWithList(id: string, list: ListedExpense[]): { isFound: boolean; twins: ListedExpense[] } {
    const begun = this.ofAccount(id);
    const { sent, listed } = begun;
    const [made, ...twins] = list.filter(
      (row) => sent && !listed.includes(row.id) && !this.made.has(row.id) && isSame(row, sent),
    );
    const isFound = !!made && this.isUnconfirmed(id);
    if (isFound) this.forget(id);
    if (made) this.made.add(made.id);
    begun.sent = undefined;
    begun.listed = list.map((row) => row.id);
    return { isFound, twins };
  }
}

const codes = ['concepto', 'idDistribuidor', 'tipoGasto'] as const;

/** Whether a listed expense equals the sent one. The org rounds amounts to cents and trims texts. */
const isSame = (row: ListedExpense, sent: GastoExcepcional) =>
  codes.every((name) => row[name] === sent[name]) &&
  `${row.detalle}`.trim() === sent.detalle.trim() &&
  rounded(Number(row.importe), 2) === rounded(Number(sent.importe), 2);
