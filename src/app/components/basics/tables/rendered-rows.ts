import { computed, linkedSignal, type WritableSignal } from '@angular/core';

interface RenderOptions {
  /** Number of rows that are added at once. For rows with many fields or buttons, use a smaller number. */
  step?: number;
  /**
   * Value on which the visible part of the list depends. When this value changes, only the first rows are
   * shown again. By default, it is the list itself. If the list can change without the user, for example by a
   * refresh, pass its filters instead, so that the user doesn't lose their position.
   */
  source?: () => unknown;
}

/**
 * Part of a long list that is rendered. Thousands of rows would block the screen, so only the first ones are
 * rendered, and more are added when the user scrolls down. Place this element after the list:
 * `<app-list-end [hiddenRows]="renderedRows.hiddenCount()" (reached)="renderedRows.showMore()" />`.
 */
export class RenderedRows<T> {
  private readonly step: number;
  private readonly limit: WritableSignal<number>;
  readonly rows = computed(() => this.allRows().slice(0, this.limit()));
  readonly hiddenCount = computed(() => this.allRows().length - this.rows().length);

  constructor(
    private readonly allRows: () => T[],
    { step = 50, source = allRows }: RenderOptions = {},
  ) {
    this.step = step;
    this.limit = linkedSignal({ source, computation: () => step });
  }

  showMore(): void {
    this.limit.update((limit) => limit + this.step);
  }
}
