import { Component, input, linkedSignal, output } from '@angular/core';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { FieldDirective } from './field.directive';
import type { SelectOption } from './select-input/select-option';

/** One choice out of a few, each in a row of its own. */
@Component({
  selector: 'app-radio-input',
  template: `
    <ion-radio-group
      [attr.aria-label]="title() || null"
      [value]="chosen()"
      (ionChange)="onChanged($event.detail.value)"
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
  readonly data = input<Value>();
  readonly options = input<SelectOption<Value>[]>([]);
  readonly onChangedEmit = output<Value>();

  protected readonly chosen = linkedSignal(this.data);

  protected onChanged(value: Value): void {
    this.chosen.set(value);
    this.onChangedEmit.emit(value);
  }
}
