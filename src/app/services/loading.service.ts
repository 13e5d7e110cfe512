import { inject, Injectable } from '@angular/core';
import { LoadingController } from '@ionic/angular';

/** The indicator that covers the screen while the user waits for the org. There is one at most. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly controller = inject(LoadingController);
  /** Of the work that goes on; the latest is on screen. */
  private readonly messages: string[] = [];
  private overlay?: Promise<HTMLIonLoadingElement>;
  /** How long the user has waited without a break. */
  private waitingSince = 0;
  private waitedUntil = -Infinity;

  /**
   * Covers the screen while the work goes on, and no longer, however it ends. With the signal of a page it does
   * not outlast the page: who has gone back does not wait for what he has left.
   */
  async during<T>(message: string, work: () => Promise<T>, left?: AbortSignal): Promise<T> {
    this.messages.push(message);
    try {
      await this.update();
      return await (left ? Promise.race([work(), aborted(left)]) : work());
    } finally {
      this.messages.splice(this.messages.lastIndexOf(message), 1);
      await this.update();
    }
  }

  private async update(): Promise<void> {
    const overlay = this.overlay;
    if (this.messages.length) {
      this.overlay ??= this.present(this.messages.at(-1)!);
      (await this.overlay).message = this.messages.at(-1);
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
