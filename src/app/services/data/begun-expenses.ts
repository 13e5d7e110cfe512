import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import { Begun } from '../begun';
import { rounded } from '../utils/numbers';

/**
 * The new expense of an account. The org's service has no key to ask for it: only the account's list tells what has
 * become of one whose answer was lost.
 */
export class BegunExpense {
  /** What the org has not accepted. */
  typed = new GastoExcepcional();
  /** As it was sent last, with the ids that the list had before. The next list ends it. */
  sent?: { gasto: GastoExcepcional; before: string[] };

  /** Nobody knows whether the org has it. */
  get isInDoubt(): boolean {
    return this.sent?.gasto === this.typed;
  }

  /** What the org has made of it: nothing, or several if the browser has sent it again by itself. */
  madeOf(list: ListedExpense[]): ListedExpense[] {
    const { sent } = this;
    return sent
      ? list.filter((row) => !sent.before.includes(row.id) && isSame(row, sent.gasto))
      : [];
  }

  /** The org has it, or the user does not want it any more. */
  end(): void {
    this.typed = new GastoExcepcional();
  }
}

export class BegunExpenses extends Begun<BegunExpense> {
  /** Asked before the user signs out. */
  hasTyped(): boolean {
    return [...this.records.values()].some(({ typed }) => typed.detalle);
  }
}

const codes = ['concepto', 'idDistribuidor', 'tipoGasto'] as const;

/** The org keeps cents, and no blanks around a text. */
const isSame = (row: ListedExpense, sent: GastoExcepcional) =>
  codes.every((name) => row[name] === sent[name]) &&
  `${row.detalle}`.trim() === sent.detalle.trim() &&
  rounded(Number(row.importe), 2) === rounded(Number(sent.importe), 2);
