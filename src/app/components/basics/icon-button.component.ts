import { Component, input } from '@angular/core';

/** A button that shows only a picture. Its `aria-label` says what it does. */
@Component({
  selector: 'button[icon]',
  template: `<img [src]="icon()" width="22" height="22" alt="" /><ng-content />`,
  host: { type: 'button', class: 'icon-button' },
})
export class IconButtonComponent {
  readonly icon = input.required<string>();
}
