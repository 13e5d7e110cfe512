import { Component, input, model } from '@angular/core';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { FieldDirective } from './field.directive';
import type { SelectOption } from './select-input/select-option';

/** Radio buttons, one below the other. */
@Component({
  selector: 'app-radio-input',
  template: `
    <ion-radio-group
      [attr.aria-label]="title() || null"
      [value]="data()"
      (ionChange)="data.set($event.detail.value)"
    >
      @for (option of options(); track option.value) {
        <ion-radio
          labelPlacement="end"
          justify="start"
          [value]="option.value"
          [disabled]="disabled()"
          >{{ option.label }}</ion-radio
        >
      }
    </ion-radio-group>
  `,
  styles: 'ion-radio { display: flex }',
  imports: [IonRadio, IonRadioGroup],
})
export class RadioInputComponent<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly options = input<SelectOption<Value>[]>([]);
}
