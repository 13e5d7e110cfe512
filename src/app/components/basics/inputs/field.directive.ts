import { computed, Directive, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { fieldCaptions, plainCaption } from '../../../services/utils/messages';

let fields = 0;

/**
 * What every form field has. A field is one line:
 * `<app-generic-input title="Nombre" field="FirstName" [(data)]="contact.FirstName" />`.
 * A screen that has to do something at each change listens to `(dataChange)`.
 */
@Directive({
  host: { '[attr.data-refusal]': 'refusal()', '(input)': 'mend()' },
})
export abstract class FieldDirective implements OnInit, OnDestroy {
  readonly title = input('');
  readonly disabled = input(false);
  /** By which it is marked: its name in the org, where that can refuse it. */
  readonly field = input('');

  /** Ties the field to its caption. */
  protected readonly id = `field-${++fields}`;

  private readonly refused = inject(RefusedFieldsService);
  protected readonly refusal = computed(() => this.refused.latest().get(this.field()));

  ngOnInit(): void {
    if (this.field()) fieldCaptions.set(this.field(), plainCaption(this.title()));
  }

  /** Removes the mark, because the next form on the page may have a field with the same name. */
  ngOnDestroy(): void {
    this.refused.forget([this.field()]);
  }

  /** What was refused before the user changed the field is not about what stands in it now. */
  protected mend(): void {
    this.refused.forget([this.field()]);
  }
}
