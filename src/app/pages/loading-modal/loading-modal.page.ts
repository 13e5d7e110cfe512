import { afterNextRender, Component, inject } from '@angular/core';
import { AlertController, IonSpinner } from '@ionic/angular';
import { nameModal, OverlayDirective } from '../../components/dialog/overlay.directive';
import { IconButtonComponent } from '../../components/icon-button.component';
import { btnCerrarModal } from '../../constants/pictures';
import { AuthService } from '../../services/auth.service';
import { NotificationsService } from '../../services/notifications.service';

const name = 'Sincronización';

/**
 * What the user sees after asking for a synchronization. Nothing is under way, so who chooses to wait gets back
 * to the screen beneath.
 */
@Component({
  selector: 'page-loading-modal',
  templateUrl: 'loading-modal.page.html',
  styleUrl: 'loading-modal.page.css',
  imports: [IconButtonComponent, IonSpinner],
})
export class LoadingModalPage extends OverlayDirective {
  readonly btnCerrarModal = btnCerrarModal;

  private readonly auth = inject(AuthService);
  private readonly notifications = inject(NotificationsService);
  private readonly alerts = inject(AlertController);

  constructor() {
    super();
    afterNextRender(() => nameModal(this.element, name));
  }

  async openAlertLogOut(): Promise<void> {
    await this.notifications.open('delay', () =>
      this.alerts.create({
        message:
          'Se está experimentando un retraso en la recuperación de la información debido a la gran cantidad de datos a sincronizar. Puede esperar a que termine el proceso pulsando el botón de Esperar o hacer de nuevo login en la aplicación pulsando el botón de Re-Login.',
        buttons: [
          { text: 'Re-Login', handler: () => this.signOut() },
          { text: 'Esperar', handler: () => void this.close() },
        ],
        backdropDismiss: false,
        htmlAttributes: { 'aria-label': name },
      }),
    );
  }

  private async signOut(): Promise<void> {
    if (await this.auth.logout()) await this.close();
  }
}
