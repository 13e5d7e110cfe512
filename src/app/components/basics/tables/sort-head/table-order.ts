import { signal, type WritableSignal } from '@angular/core';
import { sortRows, type Order } from '../../../../services/utils/sort-rows';

/**
 * Sort order of a table, which the user changes with the column headings. The rows are only sorted when the
 * user taps a heading. Until then, and after a refresh, they keep the order in which they were loaded.
 */
export class TableOrder<T> {
  readonly order: WritableSignal<Order<keyof T>>;

  constructor(
    readonly rows: WritableSignal<T[]>,
    initialKey: keyof T,
  ) {
    this.order = signal({ by: initialKey, descending: true });
  }

  sort(order: Order<keyof T>): void {
    this.order.set(order);
    this.rows.update((rows) => sortRows(rows, order));
  }
}
