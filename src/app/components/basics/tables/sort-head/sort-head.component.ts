import { Component, computed, input } from '@angular/core';
import { flcDerVerde } from '../../../../constants/pictures';
import type { TableOrder } from './table-order';

/**
 * Column heading that sorts a table when the user taps it: `<th sortBy="Estado" [in]="orden">Estado</th>`.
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
export class SortHeadComponent<T> {
  readonly sortBy = input.required<keyof T>();
  /** Sort order of the table. */
  readonly in = input.required<TableOrder<T>>();

  protected readonly flcDerVerde = flcDerVerde;
  protected readonly direction = computed(() => {
    const { by, descending } = this.in().order();
    return by === this.sortBy() ? (descending ? 'descending' : 'ascending') : null;
  });

  protected changeOrder(): void {
    this.in().sort({ by: this.sortBy(), descending: this.direction() !== 'descending' });
  }
}
