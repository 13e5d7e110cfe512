import { computed, Directive, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { fieldCaptions, plainCaption } from '../../../services/utils/messages';

let fieldCount = 0;

/**
 * Base class of form fields. A field is one line:
 * `<app-generic-input title="Nombre" field="FirstName" [(data)]="contact.FirstName" />`.
 * Screens that have to react to each change listen to `(dataChange)`.
 */
@Directive({
  host: { '[attr.data-refusal]': 'refusal()', '(input)': 'removeMark()' },
})
export abstract class FieldDirective implements OnInit, OnDestroy {
  readonly title = input('');
  readonly disabled = input(false);
  /** Name by which the field is marked. If the org can reject the field, this is its name there. */
  readonly field = input('');

  /** ID that links the field to its caption. */
  protected readonly id = `field-${++fieldCount}`;

  private readonly refusedFields = inject(RefusedFieldsService);
  protected readonly refusal = computed(() => this.refusedFields.messages().get(this.field()));

  ngOnInit(): void {
    if (this.field()) fieldCaptions.set(this.field(), plainCaption(this.title()));
  }

  /** Removes the mark, because the next form on the page may have a field with the same name. */
  ngOnDestroy(): void {
    this.refusedFields.removeMarks([this.field()]);
  }

  /** Removes the mark after a change, because the rejected value is gone. */
  protected removeMark(): void {
    this.refusedFields.removeMarks([this.field()]);
  }
}
