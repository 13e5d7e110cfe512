import { signal, type WritableSignal } from '@angular/core';
import { inOrder, type Order } from '../../../../services/utils/in-order';

/**
 * How a table is sorted by the heads of its columns. Its rows stay as they came until the user taps one, also those
 * that come later, whatever the heads show.
 */
export class TableOrder<T> {
  readonly order: WritableSignal<Order<keyof T>>;

  constructor(
    readonly rows: WritableSignal<T[]>,
    first: keyof T,
  ) {
    this.order = signal({ by: first, descending: true });
  }

  sort(order: Order<keyof T>): void {
    this.order.set(order);
    this.rows.update((rows) => inOrder(rows, order));
  }
}
