import { Component, inject } from '@angular/core';
import type { Account } from '../../models/account';
import { ConnectionStatusEnum, NetworkService } from '../../services/network.service';
import { NotificationsService } from '../../services/notifications.service';
import { Ph1Service } from '../../services/trade/ph1.service';
import { SelectAccountPage } from '../add-activity-modal/select-account/select-account.page';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { ItemInputComponent } from '../inputs/item-input.component';

/**
 * Finds a point of sale, and then one of the PH1 codes under which the trade service knows it. Closes with
 * the code, or with nothing.
 */
@Component({
  selector: 'page-select-ph1-modal',
  templateUrl: 'select-ph1-modal.page.html',
  styleUrl: '../add-activity-modal/step.css',
  imports: [DialogComponent, ItemInputComponent, SelectAccountPage],
})
export class SelectPh1ModalPage extends OverlayDirective<string> {
  protected listadoPh1: string[] = [];

  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);
  private readonly ph1 = inject(Ph1Service);

  protected async selectAccount({ Id }: Account): Promise<void> {
    if (this.network.networkStatus !== ConnectionStatusEnum.Online)
      return this.notifications.showToast('Para acceder necesitas estar conectado a internet');
    try {
      this.listadoPh1 = await this.ph1.getPh1(Id);
      if (!this.listadoPh1.length)
        await this.notifications.showAlertAceptar(
          'Aviso',
          'Este punto de venta no tiene ningun Ph1',
        );
    } catch (error) {
      console.error(error);
    }
  }
}
