import { computed, Directive, inject, input, signal } from '@angular/core';
import { RefusedFieldsService } from '../../services/refused-fields.service';

let fields = 0;

/**
 * What every form field has. A field is one line:
 * `<app-generic-input title="Nombre" field="FirstName" [(data)]="contact.FirstName" />`.
 * A screen that has to do something at each change listens to `(dataChange)`.
 */
@Directive({
  host: { '[attr.data-refusal]': 'refusal()', '(input)': 'mend()' },
})
export abstract class FieldDirective {
  readonly title = input('');
  readonly disabled = input(false);
  /** Its name in the org, which says so what is wrong with a save. */
  readonly field = input('');

  /** Ties the field to its caption. */
  protected readonly id = `field-${++fields}`;

  private readonly refused = inject(RefusedFieldsService);
  private readonly mended = signal<unknown>(undefined);
  protected readonly refusal = computed(() => {
    const latest = this.refused.latest();
    return latest === this.mended() ? null : (latest.get(this.field()) ?? null);
  });

  /** What was refused before the user changed the field is not about what stands in it now. */
  protected mend(): void {
    this.mended.set(this.refused.latest());
  }
}
