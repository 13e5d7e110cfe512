import { Component, input } from '@angular/core';
import { IonToggle } from '@ionic/angular';

/**
 * Switch for a setting, with its caption between the tags:
 * `<button [switch]="isOn" (click)="…">Visita virtual</button>`.
 */
@Component({
  selector: 'button[switch]',
  template: `
    <span><ng-content /></span>
    <ion-toggle inert aria-hidden="true" [checked]="switch()" />
  `,
  styles: `
    :host {
      display: flex;
      min-height: var(--field-height);
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      text-align: start;
    }

    span {
      min-width: 0;
      overflow-wrap: anywhere;
    }

    ion-toggle {
      --handle-background-checked: #fff;
      --track-background: var(--off, var(--line-field));
      --track-background-checked: var(--green);
      flex: none;
    }
  `,
  host: { type: 'button', role: 'switch', '[attr.aria-checked]': 'switch()' },
  imports: [IonToggle],
})
export class SwitchComponent {
  readonly switch = input.required<boolean>();
}
