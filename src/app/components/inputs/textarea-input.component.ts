import { Component, input, output, type OnInit } from '@angular/core';
import { FieldDirective } from './field.directive';

/** A text of several lines. It takes its screen's text once; from then on the content is the user's. */
@Component({
  selector: 'app-textarea-input',
  template: `
    <div class="field">
      <label [for]="id">{{ title() }}</label>
      <textarea
        #area
        [id]="id"
        [value]="description"
        [disabled]="disabled()"
        (input)="onChanged(area.value)"
        (blur)="onBlurEmit.emit()"
      ></textarea>
    </div>
  `,
})
export class TextareaInputComponent extends FieldDirective implements OnInit {
  readonly text = input<string | null>();
  readonly onChangedEmit = output<string>();
  readonly onBlurEmit = output<void>();

  protected description = '';

  ngOnInit(): void {
    this.description = this.text() ?? '';
  }

  protected onChanged(description: string): void {
    this.description = description;
    this.onChangedEmit.emit(description);
  }
}
