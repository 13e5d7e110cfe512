import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import type { IonInfiniteScroll } from '@ionic/angular';

interface RenderOptions {
  /** Number of rows that are added at once. Use fewer if a row is a card with many controls. */
  step?: number;
  /**
   * Value that resets the list to its first rows when it changes. By default, this is the list itself. If
   * rows can come and go by themselves, pass the filters instead, so that the user keeps their place.
   */
  source?: () => unknown;
}

/**
 * First rows of a long list. Rendering thousands of rows would block the screen, so more are added when the
 * user scrolls to them. Put this after the list:
 * `<ion-infinite-scroll #scroll threshold="1000px" (ionInfinite)="renderedRows.showMore(scroll)" />`.
 */
export class RenderedRows<T> {
  private readonly step: number;
  private readonly limit: WritableSignal<number>;
  readonly rows = computed(() => this.allRows().slice(0, this.limit()));

  constructor(
    private readonly allRows: () => T[],
    { step = 50, source = allRows }: RenderOptions = {},
  ) {
    this.step = step;
    this.limit = linkedSignal({ source, computation: () => step });
  }

  showMore(scroll: IonInfiniteScroll): void {
    this.limit.update((limit) => limit + this.step);
    void scroll.complete();
  }
}
