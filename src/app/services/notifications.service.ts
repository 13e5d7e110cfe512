import { inject, Injectable } from '@angular/core';
import { ToastController } from '@ionic/angular';

/** Short exchanges with the user. */
@Injectable({ providedIn: 'root' })
export class NotificationsService {
  private readonly toasts = inject(ToastController);

  async showToast(message: string): Promise<void> {
    const toast = await this.toasts.create({ message, duration: 3000, position: 'bottom' });
    await toast.present();
  }
}
