import { Directive, input, linkedSignal, model, output, untracked } from '@angular/core';
import { isValidNumber, readNumber } from '../../../../services/utils/numbers';
import { isValidMail } from '../../../../services/utils/texts';
import { FieldDirective } from '../field.directive';

/**
 * "number" takes digits only and is not checked. The kind in quotes takes any text and refuses what is
 * no number, the empty text too.
 */
export type InputKind =
  'text' | 'string' | 'lastname' | 'email' | 'emailRequired' | 'number' | "'number'" | 'date';

const isMail = (type: InputKind) => type === 'email' || type === 'emailRequired';

/**
 * Whether a text can stand in a numeric field while a number is being typed or corrected. It has one sign before its
 * decimals, or points between thousands: "1.34.567" is what remains of "1.234.567" without its 2.
 */
const isBeginningOfNumber = (text: string) =>
  /^-?\d*[.,]?\d*$/.test(text) ||
  (/^-?(?!0)\d*(\.\d*)+(,\d*)?$/.test(text) && /\.\d{3}(\D|$)/.test(text));

/**
 * A field of one line. What fails its check is not handed back: the screen keeps the last valid value
 * while the field shows the other.
 */
@Directive()
export abstract class LineDirective<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly type = input<InputKind>('text');
  /** Shown while the field is empty. */
  readonly placeholder = input('');
  /** Shows "Campo obligatorio". The screen tells when something is missing. */
  readonly isRequired = input(false);
  /** A message of the screen's own. */
  readonly errorText = input('');
  readonly showError = input(false);

  /** The user has left the field. */
  readonly onBlurEmit = output<void>();
  /** He has entered it. */
  readonly onFocusEmit = output<void>();

  protected readonly titleShown: boolean = true;
  /** As it stands in the field. A value that comes back from the screen does not replace its typed form. */
  protected readonly text = linkedSignal<Value, string>({
    source: this.data,
    computation: (data, before) =>
      before &&
      Object.is(
        untracked(() => this.parse(this.read(before.value))),
        data,
      )
        ? before.value
        : this.write(data),
  });
  protected readonly required = linkedSignal(this.isRequired);
  protected readonly invalidMail = linkedSignal({ source: this.data, computation: () => false });
  protected readonly invalidNumber = linkedSignal({ source: this.data, computation: () => false });

  /** What the screen gets for a text, in which numbers have a decimal point. */
  protected abstract parse(text: string): Value;

  private isEntered = false;

  /** What is typed takes the place of a number. */
  protected enter(field: HTMLInputElement): void {
    this.isEntered = this.type().includes('number');
    // A dialog that is closing takes the focus back at once. On iPads, selecting would then focus the field again, and
    // so on without end.
    if (this.isEntered && field.matches(':focus')) field.select();
  }

  /**
   * The tap that leads into the field also places the cursor, which undoes the selection. iPads do so after the
   * click. Later taps may place it.
   */
  protected tap(field: HTMLInputElement): void {
    setTimeout(() => {
      if (this.isEntered && field.selectionStart === field.selectionEnd) field.select();
      this.isEntered = false;
    });
  }

  protected onChanged(field: HTMLInputElement): void {
    this.isEntered = false;
    if (this.type() === 'number') {
      // Copied numbers bring blanks along.
      const number = field.value.replace(/\s/g, '');
      const isRefused = !isBeginningOfNumber(number);
      if (number !== field.value || isRefused) field.value = isRefused ? this.text() : number;
      if (isRefused) return;
    }
    this.text.set(field.value);
    if (this.check()) this.data.set(this.parse(this.read(field.value)));
  }

  /** Whether the screen can have what stands in the field. Shows what is wrong with it. */
  check(): boolean {
    const type = this.type();
    const value = this.read(this.text());
    if (isMail(type)) this.invalidMail.set(!isValidMail(value));
    if (type === "'number'") this.invalidNumber.set(!isValidNumber(value));
    if (type === 'email') this.required.set(false);
    if (type === 'emailRequired' || type === 'lastname') this.required.set(!value);
    return !this.invalidMail() && !this.invalidNumber();
  }

  /** Whoever has left the field sees the number as it was read. */
  protected showRead(): void {
    if (this.type() === 'number') this.text.set(this.write(this.parse(this.read(this.text()))));
  }

  private read(text: string): string {
    const type = this.type();
    if (type === 'number') return readNumber(text);
    return isMail(type) ? text.trim() : text;
  }

  protected write(data: Value): string {
    // Products of decimals have tiny remainders: 37.3408 * 100 is 3734.0800000000004.
    const text = String((typeof data === 'number' ? Number(data.toPrecision(15)) : data) ?? '');
    return this.type() === 'number' ? text.replace('.', ',') : text;
  }
}
