import { Component, inject, input } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { DueOrderService } from '../../services/trade/due-order.service';

/**
 * Label in the row of an implementation whose service order is still due. Tapping the row opens the order.
 */
@Component({
  selector: 'app-due-order',
  template: `
    <button
      type="button"
      class="stretched"
      [attr.aria-label]="'Orden pendiente: ' + implementation().Nombre_ficha_promocional"
      (click)="orders.open(implementation())"
    >
      <span>Orden pendiente</span>
    </button>
  `,
  styles: `
    span {
      display: inline-block;
      padding: 3px 10px;
      border-radius: 12px;
      background: var(--amber);
      font-size: var(--text-small);
      font-weight: 600;
    }

    /* In portrait, the text needs two lines to fit into the column. */
    @media (max-width: 900px) {
      span {
        width: min-content;
        line-height: 1.25;
        text-align: center;
      }
    }
  `,
})
export class DueOrderComponent {
  readonly implementation = input.required<Implementacion>();

  protected readonly orders = inject(DueOrderService);
}
