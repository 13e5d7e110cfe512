import { Component, computed, input } from '@angular/core';

/** An e-mail address, which breaks before its "@" if it needs a second line. */
@Component({
  selector: 'app-email-address',
  template: '@for (part of parts(); track $index) {<span>{{ part }}</span>}',
  styles: `
    /* Keeps each part on one line if it fits there, also if it has a hyphen. */
    span {
      display: inline-block;
    }
  `,
})
export class EmailAddressComponent {
  readonly address = input.required<string>();

  protected readonly parts = computed(() => this.address().split(/(?=@)/));
}
