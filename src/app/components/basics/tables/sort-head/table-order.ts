import { signal, type WritableSignal } from '@angular/core';
import { sortRows, type Order } from '../../../../services/utils/sort-rows';

/**
 * Sort order of a table. The rows are only sorted when the user taps a column heading. After a refresh, they
 * are unsorted until the next tap, unless the page sorts them. Tables with a rule of their own pass a function that
 * sorts the rows.
 */
export class TableOrder<T> {
  readonly order: WritableSignal<Order<keyof T>>;

  constructor(
    readonly rows: WritableSignal<T[]>,
    initialKey: keyof T,
    private readonly sorted: typeof sortRows<T> = sortRows,
  ) {
    this.order = signal({ by: initialKey, descending: true });
  }

  sort(order: Order<keyof T>): void {
    this.order.set(order);
    this.rows.update((rows) => this.sorted(rows, order));
  }
}
