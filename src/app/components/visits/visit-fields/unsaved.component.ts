import { Component, input } from '@angular/core';

/** Shows "Sin guardar" below a field whose value the org has not accepted: `<div [unsaved]="…">`. */
@Component({
  selector: '[unsaved]',
  template: `
    <ng-content />
    @if (unsaved()) {
      <em role="status">Sin guardar</em>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    em {
      display: block;
      margin-top: 4px;
      color: var(--red);
      font-size: var(--text-small);
      font-style: normal;
    }
  `,
})
export class UnsavedComponent {
  readonly unsaved = input.required<boolean>();
}
