import { Component } from '@angular/core';
import { SingleLineDirective } from './single-line.directive';

/** Single-line text field. It passes numbers on as text. To get them as numbers, use `app-number-input`. */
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

/** Same field without a caption, for screens that show it themselves. */
@Component({
  selector: 'app-generic-input-no-title',
  templateUrl: 'generic-input.component.html',
})
export class GenericInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends GenericInputComponent<Value> {
  protected override readonly showsTitle = false;
}
