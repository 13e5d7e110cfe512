import { Component, input } from '@angular/core';

/** Button with only an icon. Its `aria-label` says what the button does. */
@Component({
  selector: 'button[icon]',
  template: `<img [src]="icon()" width="22" height="22" alt="" /><ng-content />`,
  host: { type: 'button', class: 'icon-button' },
})
export class IconButtonComponent {
  readonly icon = input.required<string>();
}
