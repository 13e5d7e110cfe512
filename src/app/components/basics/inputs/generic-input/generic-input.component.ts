import { Component } from '@angular/core';
import { LineDirective } from './line.directive';

/** A text of one line. What is typed as a number comes as a text too: see `app-number-input`. */
@Component({
  selector: 'app-generic-input',
  templateUrl: 'generic-input.component.html',
})
export class GenericInputComponent<
  Value extends string | null | undefined = string,
> extends LineDirective<Value> {
  protected parse(text: string): Value {
    return text as Value;
  }
}

/** The same field where the screen prints the caption itself. */
@Component({
  selector: 'app-generic-input-no-title',
  templateUrl: 'generic-input.component.html',
})
export class GenericInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends GenericInputComponent<Value> {
  protected override readonly titleShown = false;
}
