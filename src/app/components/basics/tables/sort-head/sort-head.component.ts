import { Component, computed, input, model } from '@angular/core';
import { flcDerVerde } from '../../../../constants/pictures';
import type { Order } from '../../../../services/utils/in-order';

/**
 * The head of a column that a `TableOrder` sorts the table by:
 * `<th sortBy="Estado" [order]="orden.order()" (orderChange)="orden.sort($event)">Estado</th>`.
 * The first tap puts the highest first, the next one turns the order round.
 */
@Component({
  selector: 'th[sortBy]',
  template: `
    <button type="button" (click)="tap()">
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

    /* The arrow follows the last word, also of a caption that wraps. */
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
  /** Of the whole table. */
  readonly order = model.required<Order<Key>>();

  protected readonly flcDerVerde = flcDerVerde;
  protected readonly direction = computed(() => {
    const { by, descending } = this.order();
    return by === this.sortBy() ? (descending ? 'descending' : 'ascending') : null;
  });

  protected tap(): void {
    this.order.set({ by: this.sortBy(), descending: this.direction() !== 'descending' });
  }
}
