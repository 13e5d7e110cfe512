import { computed, linkedSignal } from '@angular/core';
import type { IonInfiniteScroll } from '@ionic/angular';

const step = 50;

/**
 * The first rows of a long table. Thousands would keep the screen from answering: more are drawn as the user comes
 * to them, with `<ion-infinite-scroll #scroll threshold="1000px" (ionInfinite)="drawn.more(scroll)" />` after it.
 */
export class DrawnRows<T> {
  private readonly limit = linkedSignal({ source: () => this.all(), computation: () => step });
  readonly rows = computed(() => this.all().slice(0, this.limit()));

  constructor(private readonly all: () => T[]) {}

  more(scroll: IonInfiniteScroll): void {
    this.limit.update((limit) => limit + step);
    void scroll.complete();
  }
}
