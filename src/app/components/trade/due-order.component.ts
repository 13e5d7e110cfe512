import { Component, inject, input } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { DueOrderService } from '../../services/trade/due-order.service';

/**
 * Label "Orden pendiente" in a table of installations. It means that the user still has to send the service
 * order for the installation. A tap on the label opens this order.
 */
@Component({
  selector: 'app-due-order',
  template: `
    <button
      type="button"
      [attr.aria-label]="'Orden pendiente: ' + implementation().Nombre_ficha_promocional"
      (click)="orders.open(implementation())"
    >
      <span>Orden pendiente</span>
    </button>
  `,
  styles: `
    /* The button is higher than its label, so that it is easy to tap, but doesn't make the row higher. It is
       positioned to lie above a button that covers the whole row. */
    button {
      position: relative;
      min-height: var(--field-height);
      padding: 0;
      border-radius: 12px;
      margin-block: -4px;
    }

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
