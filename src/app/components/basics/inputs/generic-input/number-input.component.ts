import { Component, input } from '@angular/core';
import { SingleLineDirective, type InputKind } from './single-line.directive';

/** Number field that keeps all typed decimals. An empty field has the value null, unlike a typed 0. */
@Component({
  selector: 'app-number-input',
  templateUrl: 'generic-input.component.html',
})
export class NumberInputComponent<
  Value extends number | null | undefined = number | null,
> extends SingleLineDirective<Value> {
  override readonly type = input<InputKind>('number');
  /** Whether decimals are ignored. */
  readonly isInteger = input(false);

  /** Returns null for an empty text, and for a minus sign without digits. */
  protected parse(text: string): Value {
    const number = this.isInteger() ? parseInt(text, 10) : parseFloat(text);
    return (Number.isNaN(number) ? null : number) as Value;
  }
}
