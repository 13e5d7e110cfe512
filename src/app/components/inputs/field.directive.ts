import { Directive, input } from '@angular/core';

let fields = 0;

/**
 * What every form field has. A field is one line: `<app-generic-input title="Nombre" [(data)]="contact.FirstName" />`.
 * A screen that has to do something at each change listens to `(dataChange)`.
 */
@Directive()
export abstract class FieldDirective {
  readonly title = input('');
  readonly disabled = input(false);

  /** Ties the field to its caption. */
  protected readonly id = `field-${++fields}`;
}
