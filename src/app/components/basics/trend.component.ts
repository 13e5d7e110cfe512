import { Component, computed, input } from '@angular/core';

/** Difference to an earlier number, with an arrow up or down: `<span [trend]="difference + '%'"></span>`. */
@Component({
  selector: 'span[trend]',
  template: `
    <svg viewBox="0 0 16 16" aria-hidden="true"><path d="M3 11 8 5l5 6z" /></svg>{{ trend() }}
  `,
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

    svg {
      width: 16px;
      height: 16px;
      margin-right: 2px;
      fill: currentColor;
      vertical-align: -3px;
    }

    :host(.worse) svg {
      transform: scaleY(-1);
    }
  `,
  host: { '[class.worse]': 'isWorse()' },
})
export class TrendComponent {
  readonly trend = input.required<string>();

  protected readonly isWorse = computed(() => this.trend().startsWith('-'));
}
