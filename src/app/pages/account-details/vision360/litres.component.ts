import { Component, computed, input } from '@angular/core';

/**
 * Volume in litres, such as "20 L". In a column, volumes are aligned on the right, so that their last digits
 * are below each other.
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
