import { computed, Directive, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { fieldCaptions, plainCaption } from '../../../services/utils/messages';

let fieldCount = 0;

/**
 * Base class of form fields. A field needs only one line in a template:
 * `<app-generic-input title="Nombre" field="FirstName" [(data)]="contact.FirstName" />`.
 * Screens that have to react to each change of the value listen to `(dataChange)`.
 */
@Directive({
  host: { '[attr.data-refusal]': 'refusal()', '(input)': 'removeMark()' },
})
export abstract class FieldDirective implements OnInit, OnDestroy {
  readonly title = input('');
  readonly disabled = input(false);
  /**
   * Name by which the field gets an error mark. If the field's value is sent to the org, use the org's name
   * for the field.
   */
  readonly field = input('');

  /** ID that connects the field to its caption for screen readers. */
  protected readonly id = `field-${++fieldCount}`;

  private readonly refusedFields = inject(RefusedFieldsService);
  protected readonly refusal = computed(() => this.refusedFields.messages().get(this.field()));

  ngOnInit(): void {
    if (this.field()) fieldCaptions.set(this.field(), plainCaption(this.title()));
  }

  /**
   * Removes the error mark when the form closes, because the next form on the page may have a field with the
   * same name.
   */
  ngOnDestroy(): void {
    this.refusedFields.removeMarks([this.field()]);
  }

  /** Removes the error mark after the user has changed the rejected value. */
  protected removeMark(): void {
    this.refusedFields.removeMarks([this.field()]);
  }
}
