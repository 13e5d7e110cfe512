import { Component, input } from '@angular/core';
import { SingleLineDirective, type InputKind } from './single-line.directive';

/**
 * Field whose value is a number. The value is null while the field is empty, and 0 if the user has typed 0.
 */
@Component({
  selector: 'app-number-input',
  templateUrl: 'generic-input.component.html',
})
export class NumberInputComponent<
  Value extends number | null | undefined = number | null,
> extends SingleLineDirective<Value> {
  override readonly type = input<InputKind>('number');
  /** Whether the value is a whole number. The field then ignores decimals. */
  readonly isInteger = input(false);

  /** Converts the text to a number. Returns null if the text is empty or only a minus sign. */
  protected parse(text: string): Value {
    const number = this.isInteger() ? parseInt(text, 10) : parseFloat(text);
    return (Number.isNaN(number) ? null : number) as Value;
  }
}
