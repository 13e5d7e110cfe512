import { linkedSignal, signal, type WritableSignal } from '@angular/core';
import { sortRows, type Order } from '../../../../services/utils/sort-rows';

interface OrderOptions<T> {
  /** Sorts the rows, for tables with a rule of their own. */
  sorted?: typeof sortRows<T>;
  /** Field that identifies a row. With it, the rows keep the user's order if a refresh adds and removes none. */
  id?: keyof T;
}

/**
 * Rows of a table and their sort order. The rows are only sorted when the user taps a column heading. New rows are
 * unsorted until the next tap, unless `source` returns them sorted.
 */
export class TableOrder<T> {
  readonly order: WritableSignal<Order<keyof T>>;
  readonly rows: WritableSignal<T[]>;
  private readonly sorted: typeof sortRows<T>;

  constructor(
    source: () => T[],
    initialKey: keyof T,
    { sorted = sortRows, id }: OrderOptions<T> = {},
  ) {
    this.order = signal({ by: initialKey, descending: true });
    this.sorted = sorted;
    this.rows = linkedSignal<T[], T[]>({
      source,
      computation: (rows, previous) => {
        const hasSameRows =
          id &&
          previous?.source.length === rows.length &&
          rows.every((row, index) => row[id] === previous.source[index][id]);
        if (!hasSameRows) return rows;
        const byId = new Map(rows.map((row) => [row[id], row]));
        return previous.value.map((row) => byId.get(row[id])!);
      },
    });
  }

  sort(order: Order<keyof T>): void {
    this.order.set(order);
    this.rows.update((rows) => this.sorted(rows, order));
  }
}
