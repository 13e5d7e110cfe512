import { inject, Injectable } from '@angular/core';
import { AlertController, ToastController } from '@ionic/angular';

/** Short exchanges with the user. */
@Injectable({ providedIn: 'root' })
export class NotificationsService {
  private readonly alerts = inject(AlertController);
  private readonly toasts = inject(ToastController);

  /** A message that only "Aceptar" closes; the answer comes then. */
  async showAlertAceptar(header: string, message: string): Promise<true> {
    const alert = await this.alerts.create({
      header,
      message,
      buttons: ['Aceptar'],
      backdropDismiss: false,
    });
    await alert.present();
    await alert.onDidDismiss();
    return true;
  }

  async showToast(message: string): Promise<void> {
    const toast = await this.toasts.create({ message, duration: 3000, position: 'bottom' });
    await toast.present();
  }
}
