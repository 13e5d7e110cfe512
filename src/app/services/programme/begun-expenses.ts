import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import type { Waiting } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { Begun } from '../saving/begun';
import { rounded } from '../utils/numbers';

interface BegunExpense {
  /** What the org has not accepted. */
  typed: GastoExcepcional;
  /** As it was sent last. The next list ends it. */
  sent?: GastoExcepcional;
  /** Ids of the account's expenses in its last list: none of them is new. */
  listed: string[];
}

/**
 * The new expense of each account. The org's service has no key to ask for it: only the account's list tells what has
 * become of one whose answer was lost.
 */
@Injectable({ providedIn: 'root' })
export class BegunExpenses extends Begun<BegunExpense> {
  /** Ids of those that the org has made. A distributor's list has the new ones of his points of sale as well. */
  private readonly made = new Set<string>();

  private readonly accounts = inject(AccountDataService);

  protected override describe = (
    { typed }: BegunExpense,
    accountId: string,
  ): Waiting | undefined => {
    const name = [this.accounts.getAccountName(accountId), typed.detalle];
    return typed.detalle
      ? { object: 'Gasto excepcional', name: name.filter(Boolean).join(', '), isNew: true }
      : undefined;
  };

  ofAccount(id: string): BegunExpense {
    return this.of(id, () => ({ typed: new GastoExcepcional(), listed: [] }));
  }

  /** The user sends it: from now on it waits for the org. */
  begin(id: string, typed: GastoExcepcional): void {
    const begun = this.ofAccount(id);
    this.end(id);
    this.of(id, () => ({ ...begun, typed }));
  }

  /** What its form begins with: a copy of what the org has not accepted, or nothing. */
  nuevoGasto(id: string): GastoExcepcional {
    return { ...this.ofAccount(id).typed };
  }

  /** The user has closed the form. */
  forget(id: string): void {
    this.ofAccount(id).typed = new GastoExcepcional();
  }

  /** Nobody has heard whether the org has it. The list tells. */
  isInDoubt(id: string): boolean {
    const { sent, typed } = this.ofAccount(id);
    return sent === typed;
  }

  /**
   * Whether the one in doubt is in the list, and what the org has made twice because the browser has sent it again by
   * itself.
   */
  settle(id: string, list: ListedExpense[]): { isFound: boolean; twins: ListedExpense[] } {
    const begun = this.ofAccount(id);
    const { sent, listed } = begun;
    const [made, ...twins] = list.filter(
      (row) => sent && !listed.includes(row.id) && !this.made.has(row.id) && isSame(row, sent),
    );
    const isFound = !!made && this.isInDoubt(id);
    if (isFound) this.forget(id);
    if (made) this.made.add(made.id);
    begun.sent = undefined;
    begun.listed = list.map((row) => row.id);
    return { isFound, twins };
  }
}

const codes = ['concepto', 'idDistribuidor', 'tipoGasto'] as const;

/** The org keeps cents, and no blanks around a text. */
const isSame = (row: ListedExpense, sent: GastoExcepcional) =>
  codes.every((name) => row[name] === sent[name]) &&
  `${row.detalle}`.trim() === sent.detalle.trim() &&
  rounded(Number(row.importe), 2) === rounded(Number(sent.importe), 2);
