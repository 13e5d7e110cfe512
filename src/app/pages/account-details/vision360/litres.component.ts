import { Component, computed, input } from '@angular/core';

/**
 * Volume in litres. Volumes in a column are aligned on the right, so that their units are below each other.
 */
@Component({
  selector: 'app-litres',
  template: '{{ text() }}',
  styles: `
    :host {
      color: var(--ink);
      font-size: var(--text);
      font-variant-numeric: tabular-nums;
      font-weight: 600;
      text-align: end;
      white-space: nowrap;
    }

    :host(.negative) {
      color: var(--red);
    }
  `,
  host: { '[class.negative]': "amount().includes('-')" },
})
export class LitresComponent {
  readonly amount = input.required<string>();

  protected readonly text = computed(() => (this.amount() ? `${this.amount()}\u00a0L` : '–'));
}
