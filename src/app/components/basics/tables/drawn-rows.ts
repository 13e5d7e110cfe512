import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import type { IonInfiniteScroll } from '@ionic/angular';

interface Drawing {
  /** How many more are drawn at once: fewer where a row is a card full of controls. */
  step?: number;
  /** What the list begins anew with. It is the list itself, but where rows come and go by themselves. */
  source?: () => unknown;
}

/**
 * The first rows of a long table. Thousands would keep the screen from answering: more are drawn as the user comes
 * to them, with `<ion-infinite-scroll #scroll threshold="1000px" (ionInfinite)="drawn.more(scroll)" />` after it.
 */
export class DrawnRows<T> {
  private readonly step: number;
  private readonly limit: WritableSignal<number>;
  readonly rows = computed(() => this.all().slice(0, this.limit()));

  constructor(
    private readonly all: () => T[],
    { step = 50, source = all }: Drawing = {},
  ) {
    this.step = step;
    this.limit = linkedSignal({ source, computation: () => step });
  }

  more(scroll: IonInfiniteScroll): void {
    this.limit.update((limit) => limit + this.step);
    void scroll.complete();
  }
}
