import { Directive, input, linkedSignal, model, output, untracked } from '@angular/core';
import { isValidNumber, parseNumber } from '../../../../services/utils/numbers';
import { isValidMail } from '../../../../services/utils/texts';
import { FieldDirective } from '../field.directive';

/**
 * Kinds of text that a field accepts. In a field of the kind "number", the user can only type characters of a
 * number. The kind "'number'", with the inner quotes, accepts any text, but shows an error if the text is not
 * a number.
 */
export type InputKind =
  'text' | 'string' | 'lastname' | 'email' | 'emailRequired' | 'number' | "'number'" | 'date';

const isMail = (type: InputKind) => type === 'email' || type === 'emailRequired';

/**
 * Whether the user may type this text in a number field. Also allows unfinished numbers, such as "1.34.567"
 * after the user has deleted the 2 of "1.234.567". A text can have a sign, and either one decimal separator
 * or points between thousands.
 */
const isPartialNumber = (text: string) =>
  /^-?\d*[.,]?\d*$/.test(text) ||
  (/^-?(?!0)\d*(\.\d*)+(,\d*)?$/.test(text) && /\.\d{3}(\D|$)/.test(text));

const countSeparators = (text: string) => text.split(/[.,]/).length - 1;

/**
 * Base class of fields with a single line. If the user types an invalid text, the field shows it, but the
 * screen keeps the latest valid value.
 */
@Directive()
export abstract class SingleLineDirective<Value> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly type = input<InputKind>('text');
  readonly placeholder = input('');
  /** Set to "none" so that the tablet's keyboard doesn't start with a capital letter. */
  readonly autocapitalize = input<'none'>();
  /** Whether to show the error "Campo obligatorio". Screens set it if the user has left the field empty. */
  readonly isRequired = input(false);
  /** Additional error message from the screen. Only shown if `showError` is true. */
  readonly errorText = input('');
  readonly showError = input(false);

  readonly onBlurEmit = output<void>();
  readonly onFocusEmit = output<void>();

  protected readonly showsTitle: boolean = true;
  /**
   * Text that the user sees in the field. If the user types "3,0" and the screen passes the value 3 back, the
   * text stays "3,0".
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

  /**
   * Converts the typed text to the value that the screen gets, such as the number 3.05. In number fields, the
   * decimal comma has already been replaced with a point.
   */
  protected abstract parse(text: string): Value;

  private selectsOnTap = false;

  /**
   * Selects the whole text of a number field when the user enters the field, so that typing replaces the
   * number.
   */
  protected onFocus(field: HTMLInputElement): void {
    this.selectsOnTap = this.type().includes('number');
    // Only select the text if the field still has the focus. A dialog that is closing takes the focus back
    // immediately. On iPads, `select` would then focus the field again, in an endless loop.
    if (this.selectsOnTap && field.matches(':focus')) field.select();
  }

  /**
   * Selects the number again after the tap with which the user has entered the field, because that tap has
   * placed the cursor and removed the selection. iPads do so only after the click event, hence the timer.
   * Later taps only place the cursor.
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
      const number = this.acceptNumber(field.value);
      const text = number ?? this.text();
      if (text !== field.value) {
        // The browser moves the cursor to the end of a new value, so put it back.
        const charactersAfterCursor = field.value.length - field.selectionEnd!;
        field.value = text;
        const cursor = Math.max(0, text.length - charactersAfterCursor);
        field.setSelectionRange(cursor, cursor);
      }
      if (number === undefined) return;
    }
    this.text.set(field.value);
    if (this.check()) this.data.set(this.parse(this.normalize(field.value)));
  }

  /** Returns the number that the user has typed or pasted, or undefined if the text is not a number. */
  private acceptNumber(typed: string): string | undefined {
    // Remove spaces and units, which can be in numbers that the user pastes.
    const text = typed.replace(/\s/g, '').replace(/^€?(.+?)[€%]?$/, '$1');
    if (isPartialNumber(text)) return text;
    // After the user has deleted or added a digit in "1.234,50", its point is at the wrong place, so remove it.
    const isEdited =
      /^-?[\d.]*(,\d*)?$/.test(text) && countSeparators(text) <= countSeparators(this.text());
    return isEdited ? text.replaceAll('.', '') : undefined;
  }

  /**
   * Validates the typed text, and shows or hides the error messages. Returns false if the screen must not get
   * this text, because it is not a valid number or email address.
   */
  check(): boolean {
    const type = this.type();
    const value = this.normalize(this.text());
    if (isMail(type)) this.invalidMail.set(!isValidMail(value));
    if (type === "'number'") this.invalidNumber.set(!isValidNumber(value));
    if (type === 'email') this.required.set(false);
    if (type === 'emailRequired' || type === 'lastname') this.required.set(!value);
    return !this.invalidMail() && !this.invalidNumber();
  }

  /**
   * Formats the number when the user leaves the field. They can then see how Velmo has understood their
   * input.
   */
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
    // Remove rounding errors. For example, 37.3408 * 100 is 3734.0800000000004 in JavaScript.
    const text = String((typeof data === 'number' ? Number(data.toPrecision(15)) : data) ?? '');
    return this.type() === 'number' ? text.replace('.', ',') : text;
  }
}
