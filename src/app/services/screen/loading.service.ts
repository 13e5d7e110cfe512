import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { LoadingController } from '@ionic/angular';
import { PagesService } from './pages.service';

/**
 * Loading indicator that covers a page while the user waits for the org. There is at most one indicator. If
 * the user goes to another page, the indicator disappears, but the work continues.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly controller = inject(LoadingController);
  private readonly pages = inject(PagesService);
  /**
   * Tasks in progress, each with its message. The loading indicator shows the latest message that belongs to
   * the current page.
   */
  private readonly runningWork: { message: string; work: PagesService['work'] }[] = [];
  private overlay?: Promise<HTMLIonLoadingElement>;
  /**
   * Time at which the user has started to wait. Loading indicators that follow each other immediately count
   * as one wait.
   */
  private waitStart = 0;
  private lastWaitEnd = -Infinity;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) void this.update();
    });
  }

  /**
   * Shows the loading indicator until the work has succeeded or failed. If `abortSignal` tells that the user
   * has left the page, the indicator closes immediately and the call rejects.
   */
  async during<T>(message: string, work: () => Promise<T>, abortSignal?: AbortSignal): Promise<T> {
    const entry = { message, work: this.pages.work };
    this.runningWork.push(entry);
    try {
      await this.update();
      return await (abortSignal ? Promise.race([work(), rejectOnAbort(abortSignal)]) : work());
    } finally {
      this.runningWork.splice(this.runningWork.indexOf(entry), 1);
      await this.update();
    }
  }

  /**
   * Resolves when the work for which the current page shows a loading indicator has ended, even if the user
   * leaves the page before. Undefined if the page shows no loading indicator.
   */
  get workEnd(): Promise<void> | undefined {
    return this.message ? this.waitForWorkOn(this.pages.currentUrl) : undefined;
  }

  private async waitForWorkOn(page: string): Promise<void> {
    while (this.runningWork.some(({ work }) => work.page === page))
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  private get message(): string | undefined {
    return this.runningWork.findLast(({ work }) => this.pages.isAwaited(work))?.message;
  }

  private async update(): Promise<void> {
    const { overlay, message } = this;
    if (message) {
      this.overlay ??= this.present(message);
      (await this.overlay).message = this.message;
    } else {
      this.overlay = undefined;
      await (await overlay)?.dismiss();
      this.lastWaitEnd = performance.now();
    }
  }

  /**
   * Shows the loading indicator. It becomes visible after a short delay, unless the user has just seen an
   * indicator for a previous task and is still waiting.
   */
  private async present(message: string): Promise<HTMLIonLoadingElement> {
    const now = performance.now();
    if (now - this.lastWaitEnd > 100) this.waitStart = now;
    const cssClass = now - this.waitStart > 150 ? 'at-once' : '';
    const overlay = await this.controller.create({ message, cssClass, animated: false });
    await overlay.present();
    return overlay;
  }
}

/** Rejects as soon as the user leaves the page. */
const rejectOnAbort = (abortSignal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    const rejectWithReason = () => reject(abortSignal.reason as Error);
    if (abortSignal.aborted) rejectWithReason();
    else abortSignal.addEventListener('abort', rejectWithReason, { once: true });
  });
