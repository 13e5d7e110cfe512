import { Component, inject, input } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { DueOrderService } from '../../services/trade/due-order.service';

/**
 * Label "Orden pendiente" in a table of installations. It means that the user still has to send the service
 * order for the installation. A tap on the row opens this order.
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

    /* In portrait orientation, the column is narrow, so the text is written on two lines. */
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
