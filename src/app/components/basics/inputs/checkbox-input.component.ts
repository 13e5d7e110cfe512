import { Component, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { FieldDirective } from './field.directive';

@Component({
  selector: 'app-checkbox-input',
  template: `
    <ion-checkbox
      justify="space-between"
      [checked]="!!data()"
      [disabled]="disabled()"
      (ionChange)="data.set($any($event.detail.checked)); removeMark()"
      >{{ title() }}</ion-checkbox
    >
  `,
  styles: 'ion-checkbox { width: 100% }',
  imports: [IonCheckbox],
})
export class CheckboxInputComponent<
  Value extends boolean | '' | null | undefined = boolean,
> extends FieldDirective {
  readonly data = model.required<Value>();
}
