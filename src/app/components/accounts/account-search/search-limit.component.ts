import { Component, input } from '@angular/core';
import { formatWhole } from '../../../services/utils/numbers';

/**
 * Maximum number of accounts that a list shows at once. To find other accounts, the user has to search for
 * them.
 */
export const maxRows = 30;

/** Last line of such a list. It tells the user if more accounts match the search than the list shows. */
@Component({
  selector: 'app-search-limit',
  template: `
    @if (matches() > maxRows) {
      <p>Se muestran {{ maxRows }} de {{ formatWhole(matches()) }}. Afine la búsqueda.</p>
    }
  `,
  styles: `
    p {
      padding: 16px 0;
      margin: 0;
      color: var(--ink-soft);
      text-align: center;
    }
  `,
})
export class SearchLimitComponent {
  /** Number of accounts that match the search and the filters. */
  readonly matches = input.required<number>();

  protected readonly maxRows = maxRows;
  protected readonly formatWhole = formatWhole;
}
