import { Component } from '@angular/core';
import { SingleLineDirective } from './single-line.directive';

/**
 * Text field with a single line. Its value is always a text, even if the user types a number. For number
 * values, use `app-number-input`.
 */
@Component({
  selector: 'app-generic-input',
  templateUrl: 'generic-input.component.html',
})
export class GenericInputComponent<
  Value extends string | null | undefined = string,
> extends SingleLineDirective<Value> {
  protected parse(text: string): Value {
    return text as Value;
  }
}

/** Text field with a single line and without a caption, for screens that show the caption themselves. */
@Component({
  selector: 'app-generic-input-no-title',
  templateUrl: 'generic-input.component.html',
})
export class GenericInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends GenericInputComponent<Value> {
  protected override readonly showsTitle = false;
}
