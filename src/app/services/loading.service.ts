import { inject, Injectable } from '@angular/core';
import { LoadingController } from '@ionic/angular';

/**
 * The indicator that covers the screen while the user waits for the org. There is one at most: it
 * shows the latest text, and goes when everything that asked for it is done.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly controller = inject(LoadingController);
  private readonly messages: string[] = [];
  private overlay?: Promise<HTMLIonLoadingElement>;

  /** Covers the screen while the work goes on, and no longer, however it ends. */
  async during<T>(message: string, work: () => Promise<T>): Promise<T> {
    await this.show(message);
    try {
      return await work();
    } finally {
      await this.dismiss();
    }
  }

  async show(message: string): Promise<void> {
    this.messages.push(message);
    if (this.overlay) (await this.overlay).message = message;
    else await (this.overlay = this.present(message));
  }

  /** Also closes an indicator that is not on screen yet. */
  async dismiss(): Promise<void> {
    this.messages.pop();
    const overlay = this.overlay;
    if (this.messages.length) {
      (await overlay!).message = this.messages.at(-1);
    } else {
      this.overlay = undefined;
      await (await overlay)?.dismiss();
    }
  }

  private async present(message: string): Promise<HTMLIonLoadingElement> {
    const overlay = await this.controller.create({ message });
    await overlay.present();
    return overlay;
  }
}
