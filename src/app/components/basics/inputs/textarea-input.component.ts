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
  /** Initial height of the field in lines. Only "1" has an effect. The field always grows with its text. */
  readonly rows = input<string>();
  readonly placeholder = input('');
  readonly errorText = input('');
  readonly onBlurEmit = output<void>();

  protected readonly showsTitle: boolean = true;
}

/** Text field with several lines and without a caption, for screens that show the caption themselves. */
@Component({
  selector: 'app-textarea-input-no-title',
  templateUrl: 'textarea-input.component.html',
})
export class TextareaInputNoTitleComponent<
  Value extends string | null | undefined = string,
> extends TextareaInputComponent<Value> {
  protected override readonly showsTitle = false;
}
