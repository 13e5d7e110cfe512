import { Component, input, model, output } from '@angular/core';
import { FieldDirective } from './field.directive';

/** Text field with several lines. */
@Component({
  selector: 'app-textarea-input',
  templateUrl: 'textarea-input.component.html',
})
export class TextareaInputComponent<
  Value extends string | null | undefined = string,
> extends FieldDirective {
  readonly data = model.required<Value>();
  /** With "1", the field starts with one line and grows. */
  readonly rows = input<string>();
  readonly placeholder = input('');
  readonly errorText = input('');
  /** Emits when the user leaves the field. */
  readonly onBlurEmit = output<void>();

  protected readonly showsTitle: boolean = true;
}

/** Same field without a caption, for screens that show it themselves. */
@Component({
  selector: 'app-textarea-input-no-title',
  templateUrl: 'textarea-input.component.html',
})
export class TextareaInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends TextareaInputComponent<Value> {
  protected override readonly showsTitle = false;
}
