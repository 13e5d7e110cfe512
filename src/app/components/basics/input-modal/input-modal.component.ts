import { Component, input, linkedSignal } from '@angular/core';
import { isValidNumber } from '../../../services/utils/numbers';
import { isValidMail } from '../../../services/utils/texts';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { GenericInputNoTitleComponent } from '../inputs/generic-input/generic-input.component';

/**
 * Dialog in which the user enters a single number or email address. It has no button to save: closing the
 * dialog, hiding the keyboard or pressing Enter accepts the value. If the value is invalid, the dialog returns
 * nothing.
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
  host: {
    '(window:keyboardDidHide)': 'isOpen && closeModal()',
    '(keydown.enter)': 'closeModal()',
  },
  imports: [DialogComponent, GenericInputNoTitleComponent],
})
export class InputModalComponent extends OverlayDirective<number | string> {
  readonly title = input('');
  /** Type of the value that the user enters. If it is missing, every text is valid. */
  readonly type = input<'number' | 'email'>();
  readonly data = input<number | string>();
  /**
   * Whether `udOrg` is the highest number that the user can enter. If `udOrg` is negative, the highest number
   * is 0.
   */
  readonly clave = input(false);
  /** Proposed number of free products. */
  readonly udOrg = input(0);
  readonly isRequired = input(false);

  protected readonly value = linkedSignal(this.data);
  protected errorText = '';
  /**
   * Whether the dialog has finished opening. If the keyboard hides earlier, it was open for a field of
   * another screen, and this dialog must not close.
   */
  protected isOpen = false;

  ionViewDidEnter(): void {
    this.isOpen = true;
    this.element.querySelector('input')!.focus();
  }

  /**
   * Validates the new value. If the user has emptied the field, the previous error stays until they type a
   * value.
   */
  protected onChanged(value: string): void {
    this.value.set(value);
    if (value) this.errorText = this.errorOf(value);
  }

  /**
   * Closes the dialog and returns the value if it is valid. A tap on the close icon can call this twice,
   * because it also hides the keyboard.
   */
  protected closeModal(): void {
    void this.close(this.errorText ? undefined : this.value());
  }

  private errorOf(value: string): string {
    if (this.type() === 'email') return isValidMail(value) ? '' : 'Email incorrecto';
    if (this.type() !== 'number') return '';
    if (this.clave() && !(Number(value) <= Math.max(this.udOrg(), 0)))
      return `No puede superar las unidades propuestas: ${this.udOrg()}.`;
    // The user can only enter a negative number if the proposed number, `udOrg`, is negative, too.
    if (Number(value) < 0 && this.udOrg() >= 0) return 'El número no puede ser negativo.';
    return isValidNumber(value) ? '' : 'Número incorrecto';
  }
}
