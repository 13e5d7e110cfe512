import { Component, computed, input } from '@angular/core';

/** Litres in a column: they stand below each other by their units, with decimals or without. */
@Component({
  selector: 'app-litres',
  template: `{{ parts()[0] }}<span>{{ parts()[1] }}</span>`,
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

    span {
      display: inline-block;
      min-width: var(--decimals, 2.4em);
      text-align: start;
    }
  `,
  host: { '[class.negative]': "amount().includes('-')" },
})
export class LitresComponent {
  readonly amount = input.required<string>();

  protected readonly parts = computed(() => {
    const [whole, decimals] = this.amount().split(',');
    return whole ? [whole, `${decimals ? `,${decimals}` : ''}\u00a0L`] : ['–', ''];
  });
}
