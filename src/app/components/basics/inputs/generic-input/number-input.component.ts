import { Component, input } from '@angular/core';
import { LineDirective, type InputKind } from './line.directive';

/** A number, with all the decimals that are typed. An empty field is null, so that a typed 0 is one. */
@Component({
  selector: 'app-number-input',
  templateUrl: 'generic-input.component.html',
})
export class NumberInputComponent<
  Value extends number | null | undefined = number | null,
> extends LineDirective<Value> {
  override readonly type = input<InputKind>('number');
  /** Only its whole part counts. */
  readonly isWhole = input(false);

  /** A lone sign is the beginning of a number, and none yet. */
  protected parse(text: string): Value {
    const number = this.isWhole() ? parseInt(text, 10) : parseFloat(text);
    return (Number.isNaN(number) ? null : number) as Value;
  }
}
