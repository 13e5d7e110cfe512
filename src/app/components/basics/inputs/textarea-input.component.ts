import { Component, input, model, output } from '@angular/core';
import { FieldDirective } from './field.directive';

/** A text of several lines. */
@Component({
  selector: 'app-textarea-input',
  templateUrl: 'textarea-input.component.html',
})
export class TextareaInputComponent<
  Value extends string | null | undefined = string,
> extends FieldDirective {
  readonly data = model.required<Value>();
  /** With "1" it begins with one line, and grows. */
  readonly rows = input<string>();
  readonly placeholder = input('');
  /** What is wrong with the text. */
  readonly errorText = input('');
  /** The user has left the field. */
  readonly onBlurEmit = output<void>();

  protected readonly titleShown: boolean = true;
}

/** The same field where the screen prints the caption itself. */
@Component({
  selector: 'app-textarea-input-no-title',
  templateUrl: 'textarea-input.component.html',
})
export class TextareaInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends TextareaInputComponent<Value> {
  protected override readonly titleShown = false;
}
