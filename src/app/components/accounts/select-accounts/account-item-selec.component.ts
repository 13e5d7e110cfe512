import { Component, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { IconButtonComponent } from '../../basics/icon-button.component';
import { ItemInputComponent } from '../../basics/inputs/item-input.component';

/** Row with a checkbox, in a list from which the user selects several entries. */
@Component({
  selector: 'app-account-item-selec',
  template: `
    <ion-checkbox
      labelPlacement="end"
      justify="start"
      [checked]="selected()"
      (ionChange)="selected.set($event.detail.checked)"
    >
      {{ name() }}
      @if (place(); as place) {
        <small class="place">{{ place }}</small>
      }
    </ion-checkbox>
    @if (showInformation()) {
      <button
        [icon]="informacionPolitica"
        aria-label="Información"
        (click)="showAccountInformation()"
      ></button>
    }
  `,
  styles: `
    :host {
      display: flex;
      min-height: 48px;
      align-items: center;
      border-bottom: 1px solid var(--line);
    }

    ion-checkbox {
      flex: 1;
    }
  `,
  imports: [IconButtonComponent, IonCheckbox],
})
export class AccountItemSelecComponent extends ItemInputComponent {
  readonly selected = model(false);
}
