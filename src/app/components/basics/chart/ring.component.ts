import { Component, computed, input } from '@angular/core';

/** Ring that shows a percentage in red. Place it next to the number: `<app-ring [percent]="tasaFuga" />`. */
@Component({
  selector: 'app-ring',
  template: `
    <svg viewBox="0 0 64 64" aria-hidden="true">
      <circle cx="32" cy="32" r="25" />
      <circle cx="32" cy="32" r="25" pathLength="100" [attr.stroke-dasharray]="dashArray()" />
    </svg>
  `,
  styles: `
    :host {
      display: block;
      width: 64px;
      height: 64px;
    }

    circle {
      fill: none;
      stroke: #f5f5f5;
      stroke-width: 14;
    }

    circle + circle {
      stroke: var(--report-red);
      transform: rotate(-90deg);
      transform-origin: center;
    }
  `,
})
export class RingComponent {
  readonly percent = input.required<number>();

  protected readonly dashArray = computed(() => `${Math.max(0, this.percent())} 100`);
}
