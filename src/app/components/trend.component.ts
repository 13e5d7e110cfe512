import { Component, computed, input } from '@angular/core';
import { icnFlechaNegativo, icnFlechaPositivo } from '../constants/pictures';

/** How a figure has changed, beside it: `<span [trend]="difference + '%'"></span>`. */
@Component({
  selector: 'span[trend]',
  template: `<img [src]="picture()" width="16" height="16" alt="" />{{ trend() }}`,
  styles: `
    :host {
      margin-left: 6px;
      color: var(--green);
      font-variant-numeric: tabular-nums;
      font-weight: 600;
    }

    :host(.worse) {
      color: var(--red);
    }

    img {
      margin-right: 2px;
      vertical-align: -3px;
    }
  `,
  host: { '[class.worse]': 'isWorse()' },
})
export class TrendComponent {
  readonly trend = input.required<string>();

  protected readonly isWorse = computed(() => this.trend().startsWith('-'));
  protected readonly picture = computed(() =>
    this.isWorse() ? icnFlechaNegativo : icnFlechaPositivo,
  );
}
