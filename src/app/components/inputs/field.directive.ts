import { Directive, input } from '@angular/core';

let fields = 0;

/**
 * What every form field has. A field shows the value that its screen binds, and hands each change that
 * the user makes back to the screen, which writes it into its record.
 */
@Directive()
export abstract class FieldDirective {
  readonly title = input('');
  readonly disabled = input(false);

  /** Ties the field to its caption. */
  protected readonly id = `field-${++fields}`;
}
