import { Component, computed, input, model } from '@angular/core';
import { flcDerVerde } from '../../../../constants/pictures';
import type { Order } from '../../../../services/utils/sort-rows';

/**
 * Column heading that sorts a table when the user taps it. It needs a `TableOrder`:
 * `<th sortBy="Estado" [order]="orden.order()" (orderChange)="orden.sort($event)">Estado</th>`.
 * The first tap sorts in descending order. Each further tap reverses the order.
 */
@Component({
  selector: 'th[sortBy]',
  template: `
    <button type="button" (click)="changeOrder()">
      <ng-content />
      <img
        width="12"
        height="12"
        alt=""
        [src]="flcDerVerde"
        [class.up]="direction() === 'ascending'"
        [hidden]="!direction()"
      />
    </button>
  `,
  styles: `
    button {
      min-height: var(--field-height);
      padding: 0;
      font-weight: 700;
      text-align: start;
      text-transform: inherit;
    }

    :host([aria-sort]) button {
      padding-right: 18px;
    }

    /*
     * Places the arrow directly after the final word of the heading, even if the heading has several lines.
     */
    img {
      position: absolute;
      margin: 2px 0 0 3px;
      rotate: 90deg;
    }

    .up {
      rotate: -90deg;
    }
  `,
  host: { '[attr.aria-sort]': 'direction()' },
})
export class SortHeadComponent<Key extends PropertyKey> {
  readonly sortBy = input.required<Key>();
  /** Current sort order of the table: the name of a column, and whether it is descending. */
  readonly order = model.required<Order<Key>>();

  protected readonly flcDerVerde = flcDerVerde;
  protected readonly direction = computed(() => {
    const { by, descending } = this.order();
    return by === this.sortBy() ? (descending ? 'descending' : 'ascending') : null;
  });

  protected changeOrder(): void {
    this.order.set({ by: this.sortBy(), descending: this.direction() !== 'descending' });
  }
}
