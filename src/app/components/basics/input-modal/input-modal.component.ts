import { Component, input, linkedSignal } from '@angular/core';
import { isValidNumber } from '../../../services/utils/numbers';
import { isValidMail } from '../../../services/utils/texts';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { GenericInputNoTitleComponent } from '../inputs/generic-input/generic-input.component';

/**
 * Asks for one number. To close it, or to put the keyboard away, is to accept: it closes with the number,
 * or with nothing while something is wrong with it.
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
  /** What the value is checked for. */
  readonly type = input<'number' | 'email'>();
  readonly data = input<number | string>();
  /** The number may not exceed the proposed units. */
  readonly clave = input(false);
  readonly udOrg = input(0);
  readonly isRequired = input(false);

  protected readonly value = linkedSignal(this.data);
  protected errorText = '';
  /** Before, the keyboard that goes away is that of another field. */
  protected isOpen = false;

  ionViewDidEnter(): void {
    this.isOpen = true;
    this.element.querySelector('input')!.focus();
  }

  /** An error stays until another value is typed. */
  protected onChanged(value: string): void {
    this.value.set(value);
    if (value) this.errorText = this.errorOf(value);
  }

  /** The close icon puts the keyboard away too, so this can come twice. */
  protected closeModal(): void {
    void this.close(this.errorText ? undefined : this.value());
  }

  private errorOf(value: string): string {
    if (this.type() === 'email') return isValidMail(value) ? '' : 'Email incorrecto';
    if (this.type() !== 'number') return '';
    if (this.clave() && !(Number(value) <= Math.max(this.udOrg(), 0)))
      return `No puede superar las unidades propuestas: ${this.udOrg()}.`;
    // Only where a negative number is proposed can one be meant.
    if (Number(value) < 0 && this.udOrg() >= 0) return 'El número no puede ser negativo.';
    return isValidNumber(value) ? '' : 'Número incorrecto';
  }
}
