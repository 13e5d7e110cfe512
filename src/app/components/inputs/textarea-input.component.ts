import { Component, model, output } from '@angular/core';
import { FieldDirective } from './field.directive';

/** A text of several lines. */
@Component({
  selector: 'app-textarea-input',
  template: `
    <div class="field">
      <label [for]="id">{{ title() }}</label>
      <textarea
        #area
        [id]="id"
        [value]="data() ?? ''"
        [disabled]="disabled()"
        (input)="data.set($any(area.value))"
        (blur)="onBlurEmit.emit()"
      ></textarea>
    </div>
  `,
})
export class TextareaInputComponent<
  Value extends string | null | undefined = string,
> extends FieldDirective {
  readonly data = model.required<Value>();
  readonly onBlurEmit = output<void>();
}
