import { inject, Injectable } from '@angular/core';
import { LoadingController } from '@ionic/angular';

/** The indicator that covers the screen while the user waits for the org. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly controller = inject(LoadingController);
  /** Those that were asked for and not closed yet, on screen or on their way to it. */
  private readonly overlays: Promise<HTMLIonLoadingElement>[] = [];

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
    const overlay = this.present(message);
    this.overlays.push(overlay);
    await overlay;
  }

  /** Closes the latest indicator, also one that is not on screen yet. */
  async dismiss(): Promise<void> {
    const overlay = await this.overlays.pop();
    await overlay?.dismiss();
  }

  private async present(message: string): Promise<HTMLIonLoadingElement> {
    const overlay = await this.controller.create({ message });
    await overlay.present();
    return overlay;
  }
}
