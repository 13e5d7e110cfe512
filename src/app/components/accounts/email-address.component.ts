import { Component, computed, input } from '@angular/core';

/** Email address. If it doesn't fit on one line, the second line starts with the "@". */
@Component({
  selector: 'app-email-address',
  template: '@for (part of parts(); track $index) {<span>{{ part }}</span>}',
  styles: `
    /* Allows a line break only before "@", not after a hyphen in the address. */
    span {
      display: inline-block;
    }
  `,
})
export class EmailAddressComponent {
  readonly address = input.required<string>();

  protected readonly parts = computed(() => this.address().split(/(?=@)/));
}
