import { Component, input, linkedSignal, output } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { FieldDirective } from './field.directive';

@Component({
  selector: 'app-checkbox-input',
  template: `
    <ion-checkbox
      justify="space-between"
      [checked]="ticked()"
      [disabled]="disabled()"
      (ionChange)="onChanged($event.detail.checked)"
      >{{ title() }}</ion-checkbox
    >
  `,
  styles: 'ion-checkbox { width: 100% }',
  imports: [IonCheckbox],
})
export class CheckboxInputComponent extends FieldDirective {
  readonly data = input<boolean | null>(false);
  readonly onChangedEmit = output<boolean>();

  protected readonly ticked = linkedSignal(() => !!this.data());

  protected onChanged(ticked: boolean): void {
    this.ticked.set(ticked);
    this.onChangedEmit.emit(ticked);
  }
}
