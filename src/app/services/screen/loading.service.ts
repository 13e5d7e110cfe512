import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { LoadingController } from '@ionic/angular';
import { fromEvent } from 'rxjs';
import { PagesService } from './pages.service';

/**
 * Pass this to `whileReading` if a download continues until its end, even if the user leaves the page, because
 * the page shows the result when the user returns.
 */
export const untilEnd = new AbortController().signal;

/**
 * CSS class of dialogs that close because the user has left their page. A dialog that is still opening takes a
 * moment to close. Downloads of the next page don't belong to it.
 */
export const closingClass = 'closing';

/** Task for which the user waits. */
interface Wait {
  message: string;
  work: PagesService['work'];
  /**
   * Whether the loading indicator covers the whole screen. Otherwise, the user can leave the page or dialog
   * meanwhile.
   */
  isBlocking: boolean;
  /** Dialog in which the task was started. */
  dialog?: Element;
  /** Stops waiting because the user has left the page, tab or dialog. Only for tasks that end in that case. */
  abandon?: () => void;
}

/** Loading indicator of a page or dialog that only reads. */
interface ReadingIndicator {
  message: string;
  isInDialog: boolean;
  /** Whether the indicator is visible immediately, because it follows another one. */
  isAtOnce: boolean;
}

/**
 * Loading indicator that is visible while the user waits for the org. There is at most one indicator. If the
 * user goes to another page, the indicator disappears.
 *
 * - `during` is for saves. The indicator covers the screen. The save continues on every page.
 * - `whileReading` is for downloads. Header, menu and the account page's tabs can be used meanwhile.
 * - `whileChecking` is for questions to the org between a tap and its effect. The indicator covers the screen,
 *   but after five seconds the user can leave the page.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  /** Indicator of the current page or dialog while it only reads. `AppComponent` shows it. */
  readonly readingIndicator = signal<ReadingIndicator | undefined>(undefined);

  private readonly controller = inject(LoadingController);
  private readonly pages = inject(PagesService);
  private readonly waits: Wait[] = [];
  private overlay?: Promise<HTMLIonLoadingElement>;
  /**
   * Time at which the user has started to wait. Loading indicators that follow each other immediately count
   * as one wait.
   */
  private waitStart = 0;
  private lastWaitEnd = -Infinity;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      this.abandonWaits(({ work }) => !this.pages.isAwaited(work));
      void this.update();
    });
    fromEvent(document, 'ionModalWillDismiss')
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => this.abandonWaits(({ dialog }) => dialog === target));
  }

  /**
   * Covers the screen with the loading indicator until the work has succeeded or failed. With an empty
   * `message`, only covers it during downloads that are part of the work.
   */
  async during<T>(message: string, work: () => Promise<T>): Promise<T> {
    const wait = { message, work: this.pages.work, isBlocking: true };
    return this.showDuring(wait, async () => {
      await this.update();
      return work();
    });
  }

  /**
   * Shows the loading indicator during a download. Returns undefined if the user leaves the page, tab or
   * dialog before the response has arrived. A response that arrives later is ignored.
   *
   * Pass an `abortSignal` for data that a page loads when it opens. The download then ends with the signal, not
   * when another page covers this one. If it fails while another page is open, the result is undefined too,
   * so that no message about it appears there.
   *
   * An empty `message` shows no indicator. The download then continues until its end, or until the signal.
   */
  whileReading<T>(
    message: string,
    read: () => Promise<T>,
    abortSignal = message ? undefined : untilEnd,
  ): Promise<T | undefined> {
    return this.waitUntilLeft({ message, isBlocking: false }, read, abortSignal);
  }

  /**
   * Covers the screen while the org is asked whether a tap can have its effect. After five seconds, the user
   * can leave the page. The result is then undefined, as for `whileReading`.
   */
  async whileChecking<T>(message: string, check: () => Promise<T>): Promise<T | undefined> {
    const wait = { message, isBlocking: true };
    const timer = setTimeout(() => {
      wait.isBlocking = false;
      void this.update();
    }, longestCheck);
    try {
      return await this.waitUntilLeft(wait, check);
    } finally {
      clearTimeout(timer);
    }
  }

  /**
   * Ends the downloads of the current tab. Call this before another tab of the same page opens. With a dialog,
   * ends the downloads of its current step.
   */
  leaveTab(openDialog?: Element | null): void {
    this.abandonWaits(({ work, dialog }) => dialog == openDialog && this.pages.isAwaited(work));
  }

  /**
   * Resolves when the saves for which the current page shows a loading indicator have ended, even if the user
   * leaves the page before. Undefined if there are none.
   */
  get workEnd(): Promise<void> | undefined {
    return this.currentWait?.isBlocking ? this.waitForWorkOn(this.pages.currentUrl) : undefined;
  }

  /** Whether the current work is part of a save, which continues on every page. */
  get isSaving(): boolean {
    return this.waits.some(({ work }) => work === this.pages.work && !work.isReading);
  }

  private async waitForWorkOn(page: string): Promise<void> {
    while (this.waits.some(({ work, isBlocking }) => isBlocking && work.page === page))
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  private abandonWaits(isLeft: (wait: Wait) => boolean): void {
    for (const wait of this.waits) if (isLeft(wait)) wait.abandon?.();
  }

  private async waitUntilLeft<T>(
    options: Pick<Wait, 'message' | 'isBlocking'>,
    read: () => Promise<T>,
    abortSignal?: AbortSignal,
  ): Promise<T | undefined> {
    if (abortSignal?.aborted) return undefined;
    // A download during a save is part of the save, which continues on every page.
    if (this.isSaving) return options.message ? this.during(options.message, read) : read();
    // The download is a piece of work of its own, because a save that the same tap has started continues.
    const work = { ...this.pages.work, isReading: true, isAbandoned: false };
    // Include a dialog that is just opening, because its component starts its downloads before Ionic shows it.
    const dialogs = document.querySelectorAll(
      `ion-app > ion-modal:not(.show-modal.overlay-hidden, .${closingClass})`,
    );
    // Only pages use `untilEnd`. Their downloads don't belong to a dialog that the user has opened meanwhile.
    const dialog = abortSignal === untilEnd ? undefined : [...dialogs].at(-1);
    const wait: Wait = Object.assign(options, { work, dialog });
    const left = new Promise<undefined>((resolve) => {
      const abandon = () => {
        work.isAbandoned = true;
        resolve(undefined);
      };
      if (!abortSignal) wait.abandon = abandon;
      // `untilEnd` never aborts. Its listeners would keep all responses in memory.
      else if (abortSignal !== untilEnd)
        abortSignal.addEventListener('abort', abandon, { once: true });
    });
    return this.showDuring(wait, async () => {
      void this.update();
      try {
        return await Promise.race([this.pages.run(work, read), left]);
      } catch (error) {
        if (this.pages.isAwaited(work)) throw error;
        console.error(error);
        return undefined;
      }
    });
  }

  private async showDuring<T>(wait: Wait, work: () => Promise<T>): Promise<T> {
    this.waits.push(wait);
    try {
      return await work();
    } finally {
      this.waits.splice(this.waits.indexOf(wait), 1);
      await this.update();
    }
  }

  /** Wait that the current page shows: the latest one, but saves come first. */
  private get currentWait(): Wait | undefined {
    const waits = this.waits.filter(({ message, work }) => message && this.pages.isAwaited(work));
    return waits.findLast(({ isBlocking }) => isBlocking) ?? waits.at(-1);
  }

  private async update(): Promise<void> {
    const { currentWait: wait, overlay } = this;
    const indicator = this.readingIndicator();
    if (overlay || indicator) this.lastWaitEnd = performance.now();
    if (wait?.isBlocking) {
      this.readingIndicator.set(undefined);
      this.overlay ??= this.present(wait.message);
      (await this.overlay).message = this.currentWait?.message;
    } else {
      this.readingIndicator.set(
        wait && {
          message: wait.message,
          isInDialog: !!wait.dialog,
          isAtOnce: indicator?.isAtOnce ?? this.isLongWait(),
        },
      );
      this.overlay = undefined;
      await (await overlay)?.dismiss();
    }
  }

  private async present(message: string): Promise<HTMLIonLoadingElement> {
    const cssClass = this.isLongWait() ? 'at-once' : '';
    const overlay = await this.controller.create({ message, cssClass, animated: false });
    await overlay.present();
    return overlay;
  }

  /**
   * Whether a new indicator has to be visible immediately, because the user has just seen one for a previous
   * task. The first indicator becomes visible after a short delay.
   */
  private isLongWait(): boolean {
    const now = performance.now();
    if (now - this.lastWaitEnd > 100) this.waitStart = now;
    return now - this.waitStart > 150;
  }
}

/** Time for which a check covers the screen, in milliseconds. */
const longestCheck = 5000;
