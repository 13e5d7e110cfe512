import { Component, input, linkedSignal } from '@angular/core';
import { isValidNumber } from '../../../services/utils/numbers';
import { isValidMail } from '../../../services/utils/texts';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { GenericInputNoTitleComponent } from '../inputs/generic-input/generic-input.component';

/**
 * Dialog for a single number. Closing it or hiding the keyboard accepts the number. If the number is invalid,
 * the dialog closes without a result.
 */
@Component({
  selector: 'input-modal',
  template: `
    <app-dialog [title]="title()" [width]="450" (closed)="closeModal()">
      <app-generic-input-no-title
        [title]="title()"
        [type]="type() === 'email' ? 'text' : 'number'"
        [data]="value()?.toString() ?? ''"
        [isRequired]="isRequired()"
        [showError]="!!errorText"
        [errorText]="errorText"
        (dataChange)="onChanged($event)"
      />
    </app-dialog>
  `,
  host: { '(window:keyboardDidHide)': 'isOpen && closeModal()' },
  imports: [DialogComponent, GenericInputNoTitleComponent],
})
export class InputModalComponent extends OverlayDirective<number | string> {
  readonly title = input('');
  /** Type of the value, which decides how it is validated. */
  readonly type = input<'number' | 'email'>();
  readonly data = input<number | string>();
  /** Whether `udOrg`, the number of proposed units, is the maximum. */
  readonly clave = input(false);
  readonly udOrg = input(0);
  readonly isRequired = input(false);

  protected readonly value = linkedSignal(this.data);
  protected errorText = '';
  /** Whether the dialog has finished opening. A keyboard that is hidden earlier belonged to another field. */
  protected isOpen = false;

  ionViewDidEnter(): void {
    this.isOpen = true;
    this.element.querySelector('input')!.focus();
  }

  /** Validates the new value. Emptying the field keeps the error until another value is typed. */
  protected onChanged(value: string): void {
    this.value.set(value);
    if (value) this.errorText = this.errorOf(value);
  }

  /** Closes with the value if it is valid. Can be called twice, because the close icon hides the keyboard. */
  protected closeModal(): void {
    void this.close(this.errorText ? undefined : this.value());
  }

  private errorOf(value: string): string {
    if (this.type() === 'email') return isValidMail(value) ? '' : 'Email incorrecto';
    if (this.type() !== 'number') return '';
    if (this.clave() && !(Number(value) <= Math.max(this.udOrg(), 0)))
      return `No puede superar las unidades propuestas: ${this.udOrg()}.`;
    // Negative numbers are only allowed if the proposed number is negative.
    if (Number(value) < 0 && this.udOrg() >= 0) return 'El número no puede ser negativo.';
    return isValidNumber(value) ? '' : 'Número incorrecto';
  }
}
