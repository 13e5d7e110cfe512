import { Component, computed, input } from '@angular/core';

/**
 * A figure in a table, already written: `<td [amount]="litros" [decimals]="2" unit="L"></td>`. In a column of one
 * number of decimals, the figures stand below each other by their comma, whether they have decimals or not. Its
 * content stands before the figure. What is not known is "–", without a unit.
 */
@Component({
  selector: 'td[amount]',
  template: `<ng-content />{{ parts()[0]
    }}<span [attr.data-room]="room()" [attr.data-end]="end()" [class.exact]="parts()[1]"
      >{{ parts()[1] }}<small>{{ amount() === '–' ? '' : end() }}</small></span
    >`,
  styles: `
    span {
      display: inline-block;
      text-align: start;
    }

    /* As wide as what can follow the whole part. The theme knows whether any figure of the table has decimals. */
    span::before {
      display: block;
      height: 0;
      content: attr(data-room);
      visibility: hidden;
    }

    small {
      font-size: var(--unit-size, inherit);
    }
  `,
  host: { class: 'number', '[class.negative]': "amount().startsWith('-')" },
})
export class AmountCellComponent {
  readonly amount = input.required<string>();
  readonly decimals = input(0);
  /** Follows the figure at once, before the unit. */
  readonly sign = input('');
  readonly unit = input('');

  protected readonly end = computed(
    () => this.sign() + (this.unit() ? `\u00a0${this.unit()}` : ''),
  );
  protected readonly room = computed(
    () => (this.decimals() ? `,${'0'.repeat(this.decimals())}` : '') + this.end(),
  );
  protected readonly parts = computed(() => {
    const [whole, decimals] = this.amount().split(',');
    return [whole, decimals ? `,${decimals}` : ''];
  });
}
