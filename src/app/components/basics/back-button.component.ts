import { Component } from '@angular/core';
import { flechaAtras } from '../../constants/pictures';

/**
 * Button at the top of a page inside a tab, which leads back to the previous page. Its text names that page:
 * `<button wayBack (click)="…">Volver a Lumaro</button>`.
 */
@Component({
  selector: 'button[wayBack]',
  template: `<img [src]="flechaAtras" width="18" height="18" alt="" /><ng-content />`,
  styles: `
    :host {
      display: flex;
      min-height: var(--field-height);
      padding: 0 12px 0 0;
      margin-bottom: 8px;
      align-items: center;
      align-self: start;
      color: var(--green);
      font-weight: 600;
      gap: 8px;
    }
  `,
  host: { type: 'button' },
})
export class BackButtonComponent {
  protected readonly flechaAtras = flechaAtras;
}
