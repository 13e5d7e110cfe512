import { Component, inject } from '@angular/core';
import type { Account } from '../../models/account';
import { HttpService } from '../../services/http.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/network.service';
import { NotificationsService } from '../../services/notifications.service';
import { soqlText } from '../../services/utils/soql-text';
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

  private readonly http = inject(HttpService);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);

  protected async selectAccount({ Id }: Account): Promise<void> {
    if (this.network.networkStatus !== ConnectionStatusEnum.Online)
      return this.notifications.showToast('Para acceder necesitas estar conectado a internet');
    try {
      const { records } = await this.http.get<{ KX_fld_id__c: string }>(
        `SELECT KX_fld_id__c FROM KX_obj_origen__c WHERE KX_fld_tipo__c = 'ZPH1' and KX_fld_pdv__c = ${soqlText(Id)}`,
      );
      this.listadoPh1 = records.map(({ KX_fld_id__c }) => KX_fld_id__c);
      if (!records.length)
        await this.notifications.showAlertAceptar(
          'Aviso',
          'Este punto de venta no tiene ningun Ph1',
        );
    } catch (error) {
      console.error(error);
    }
  }
}
