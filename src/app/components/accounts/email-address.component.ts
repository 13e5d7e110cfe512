import { Component, computed, input } from '@angular/core';

/** Email address. If it needs a second line, it breaks before the "@". */
@Component({
  selector: 'app-email-address',
  template: '@for (part of parts(); track $index) {<span>{{ part }}</span>}',
  styles: `
    /* Keeps each part on one line if it fits, even if it contains a hyphen. */
    span {
      display: inline-block;
    }
  `,
})
export class EmailAddressComponent {
  readonly address = input.required<string>();

  protected readonly parts = computed(() => this.address().split(/(?=@)/));
}
