import { Component, inject, input } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { DueOrderService } from '../../services/trade/due-order.service';

/** Says in the row of an implementation that its service order is still due, and leads from the whole row to it. */
@Component({
  selector: 'app-due-order',
  template: `
    <button
      type="button"
      class="stretched"
      [attr.aria-label]="'Orden pendiente: ' + of().Nombre_ficha_promocional"
      (click)="orders.open(of())"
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

    /* Upright, two short lines fit into the column. */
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
  readonly of = input.required<Implementacion>();

  protected readonly orders = inject(DueOrderService);
}
