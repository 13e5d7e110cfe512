import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { LoadingController } from '@ionic/angular';
import { PagesService } from './pages.service';

/**
 * The indicator that covers a page while the user waits there for the org. There is one at most. Who goes to another
 * page does not see it any more, and the work goes on.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly controller = inject(LoadingController);
  private readonly pages = inject(PagesService);
  /** The latest of the page on show is on screen. */
  private readonly waits: { message: string; work: PagesService['work'] }[] = [];
  private overlay?: Promise<HTMLIonLoadingElement>;
  /** How long the user has waited without a break. */
  private waitingSince = 0;
  private waitedUntil = -Infinity;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) void this.update();
    });
  }

  /**
   * Covers the page while the work goes on, and no longer, however it ends. With the signal of a page it does
   * not outlast the page: who has gone back does not wait for what he has left.
   */
  async during<T>(message: string, work: () => Promise<T>, left?: AbortSignal): Promise<T> {
    const wait = { message, work: this.pages.work };
    this.waits.push(wait);
    try {
      await this.update();
      return await (left ? Promise.race([work(), aborted(left)]) : work());
    } finally {
      this.waits.splice(this.waits.indexOf(wait), 1);
      await this.update();
    }
  }

  /** The end of all that covers the page on show, also when the user leaves it before. Nothing where nothing does. */
  get end(): Promise<void> | undefined {
    return this.message ? this.endOf(this.pages.onShow) : undefined;
  }

  private async endOf(page: string): Promise<void> {
    while (this.waits.some(({ work }) => work.page === page))
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  private get message(): string | undefined {
    return this.waits.findLast(({ work }) => this.pages.isAwaited(work))?.message;
  }

  private async update(): Promise<void> {
    const { overlay, message } = this;
    if (message) {
      this.overlay ??= this.present(message);
      (await this.overlay).message = this.message;
    } else {
      this.overlay = undefined;
      await (await overlay)?.dismiss();
      this.waitedUntil = performance.now();
    }
  }

  /** What follows at once is the same wait for the user: he sees it from the start if he saw what came before. */
  private async present(message: string): Promise<HTMLIonLoadingElement> {
    const now = performance.now();
    if (now - this.waitedUntil > 100) this.waitingSince = now;
    const cssClass = now - this.waitingSince > 150 ? 'at-once' : '';
    const overlay = await this.controller.create({ message, cssClass, animated: false });
    await overlay.present();
    return overlay;
  }
}

/** Fails as soon as the page is left. */
const aborted = (left: AbortSignal) =>
  new Promise<never>((_, reject) => {
    const leave = () => reject(left.reason as Error);
    if (left.aborted) leave();
    else left.addEventListener('abort', leave, { once: true });
  });
