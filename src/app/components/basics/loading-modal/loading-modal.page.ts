import { afterNextRender, Component, inject } from '@angular/core';
import { AlertController, IonSpinner } from '@ionic/angular';
import { btnCerrarModal } from '../../../constants/pictures';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { SignOutService } from '../../../services/session/sign-out.service';
import { setModalLabel, OverlayDirective } from '../dialog/overlay.directive';
import { IconButtonComponent } from '../icon-button.component';

const modalLabel = 'Sincronización';

/**
 * Dialog that opens when the user taps a button to synchronize. It sends no changes, because Velmo sends
 * every change as soon as the user saves it. If saves are still in progress, the dialog closes after the org
 * has answered all of them.
 */
@Component({
  selector: 'page-loading-modal',
  templateUrl: 'loading-modal.page.html',
  styleUrl: 'loading-modal.page.css',
  imports: [IconButtonComponent, IonSpinner],
})
export class LoadingModalPage extends OverlayDirective {
  protected readonly btnCerrarModal = btnCerrarModal;

  private readonly signOutService = inject(SignOutService);
  private readonly notifications = inject(NotificationsService);
  private readonly alerts = inject(AlertController);
  private readonly stores = inject(Stores);
  protected readonly isSaving = this.stores.isSaving;
  protected readonly hasPendingChanges = this.signOutService.hasUnsavedWork;
  /** Message that asks the user to wait longer or to sign in again. */
  private delayAlert?: Promise<HTMLIonAlertElement | undefined>;

  constructor() {
    super();
    afterNextRender(() => setModalLabel(this.element, modalLabel));
    if (this.isSaving) void this.closeWhenSaved();
  }

  protected async openAlertLogOut(): Promise<void> {
    if (!this.isSaving) return this.close();
    this.delayAlert = this.notifications.open('delay', () =>
      this.alerts.create({
        message:
          'Se está experimentando un retraso en la recuperación de la información debido a la gran cantidad de datos a sincronizar. Puede esperar a que termine el proceso pulsando el botón de Esperar o hacer de nuevo login en la aplicación pulsando el botón de Re-Login.',
        buttons: [
          {
            text: 'Re-Login',
            handler: () => void this.signOutService.signOut({ isConfirmed: true }),
          },
          'Esperar',
        ],
        backdropDismiss: false,
        htmlAttributes: { 'aria-label': modalLabel },
      }),
    );
    await this.delayAlert;
  }

  private async closeWhenSaved(): Promise<void> {
    while (this.stores.isSaving) await this.stores.waitForSaves();
    await (await this.delayAlert)?.dismiss();
    await this.close();
  }
}
