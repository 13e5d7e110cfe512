import { Directive, input, linkedSignal, model, output, untracked } from '@angular/core';
import { isValidNumber, parseNumber } from '../../../../services/utils/numbers';
import { isValidMail } from '../../../../services/utils/texts';
import { FieldDirective } from '../field.directive';

/**
 * "number" only accepts characters of a number, and isn't validated. "'number'", which includes the inner
 * quotes, accepts any text but shows an error if it is empty or not a number.
 */
export type InputKind =
  'text' | 'string' | 'lastname' | 'email' | 'emailRequired' | 'number' | "'number'" | 'date';

const isMail = (type: InputKind) => type === 'email' || type === 'emailRequired';

/**
 * Whether a text is allowed in a number field while the user types or corrects a number. It can have a sign,
 * and either one decimal separator or points between thousands. For example, "1.34.567" remains when the user
 * deletes the 2 of "1.234.567".
 */
const isPartialNumber = (text: string) =>
  /^-?\d*[.,]?\d*$/.test(text) ||
  (/^-?(?!0)\d*(\.\d*)+(,\d*)?$/.test(text) && /\.\d{3}(\D|$)/.test(text));

/**
 * Base class of single-line fields. An invalid text stays in the field but isn't passed on: the screen keeps
 * the last valid value.
 */
@Directive()
export abstract class SingleLineDirective<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly type = input<InputKind>('text');
  readonly placeholder = input('');
  /** Whether to show "Campo obligatorio". The screen sets it if the value is missing. */
  readonly isRequired = input(false);
  /** Error message of the screen, shown if `showError` is set. */
  readonly errorText = input('');
  readonly showError = input(false);

  /** Emits when the user leaves the field. */
  readonly onBlurEmit = output<void>();
  /** Emits when the user enters the field. */
  readonly onFocusEmit = output<void>();

  protected readonly showsTitle: boolean = true;
  /**
   * Text in the field. The typed text stays if the screen passes the same value back, such as 3 for "3,0".
   */
  protected readonly text = linkedSignal<Value, string>({
    source: this.data,
    computation: (data, previous) =>
      previous &&
      Object.is(
        untracked(() => this.parse(this.normalize(previous.value))),
        data,
      )
        ? previous.value
        : this.toText(data),
  });
  protected readonly required = linkedSignal(this.isRequired);
  protected readonly invalidMail = linkedSignal({ source: this.data, computation: () => false });
  protected readonly invalidNumber = linkedSignal({ source: this.data, computation: () => false });

  /** Converts a text to the value for the screen. Numbers in the text have a decimal point. */
  protected abstract parse(text: string): Value;

  private selectsOnTap = false;

  /** Selects a number when the user enters the field, so that typing replaces it. */
  protected onFocus(field: HTMLInputElement): void {
    this.selectsOnTap = this.type().includes('number');
    // A closing dialog takes the focus back immediately. On iPads, selecting the text would then focus the
    // field again, in an endless loop.
    if (this.selectsOnTap && field.matches(':focus')) field.select();
  }

  /**
   * Selects the number again after the tap that entered the field, because that tap also places the cursor.
   * Waits, because iPads place the cursor after the click. Later taps only place the cursor.
   */
  protected onTap(field: HTMLInputElement): void {
    setTimeout(() => {
      if (this.selectsOnTap && field.selectionStart === field.selectionEnd) field.select();
      this.selectsOnTap = false;
    });
  }

  protected onChanged(field: HTMLInputElement): void {
    this.selectsOnTap = false;
    if (this.type() === 'number') {
      // Pasted numbers can contain spaces.
      const number = field.value.replace(/\s/g, '');
      const isInvalid = !isPartialNumber(number);
      if (number !== field.value || isInvalid) field.value = isInvalid ? this.text() : number;
      if (isInvalid) return;
    }
    this.text.set(field.value);
    if (this.check()) this.data.set(this.parse(this.normalize(field.value)));
  }

  /** Validates the text and shows its errors. Returns whether the text can be passed to the screen. */
  check(): boolean {
    const type = this.type();
    const value = this.normalize(this.text());
    if (isMail(type)) this.invalidMail.set(!isValidMail(value));
    if (type === "'number'") this.invalidNumber.set(!isValidNumber(value));
    if (type === 'email') this.required.set(false);
    if (type === 'emailRequired' || type === 'lastname') this.required.set(!value);
    return !this.invalidMail() && !this.invalidNumber();
  }

  /** Formats a number when the user leaves the field, so that they see how it was understood. */
  protected formatNumber(): void {
    if (this.type() === 'number')
      this.text.set(this.toText(this.parse(this.normalize(this.text()))));
  }

  private normalize(text: string): string {
    const type = this.type();
    if (type === 'number') return parseNumber(text);
    return isMail(type) ? text.trim() : text;
  }

  protected toText(data: Value): string {
    // Remove rounding errors: 37.3408 * 100 is 3734.0800000000004.
    const text = String((typeof data === 'number' ? Number(data.toPrecision(15)) : data) ?? '');
    return this.type() === 'number' ? text.replace('.', ',') : text;
  }
}
