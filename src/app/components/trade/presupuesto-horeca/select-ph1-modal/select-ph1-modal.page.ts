import { Component, inject } from '@angular/core';
import type { Account } from '../../../../models/account';
import { EnlaceDataService } from '../../../../services/data/enlace-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Ph1Service } from '../../../../services/trade/ph1.service';
import { once } from '../../../../services/utils/once';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective, stepsHost } from '../../../basics/dialog/overlay.directive';
import { ItemInputComponent } from '../../../basics/inputs/item-input.component';
import { SelectAccountPage } from '../../../visits/add-activity-modal/select-account/select-account.page';

/**
 * Dialog in which the user selects a point of sale, then one of the PH1 codes that identify it in the
 * trade-marketing service. It returns the code, or nothing if the user cancels.
 */
@Component({
  selector: 'page-select-ph1-modal',
  templateUrl: 'select-ph1-modal.page.html',
  host: stepsHost,
  styleUrl: '../../../basics/dialog/step.css',
  imports: [DialogComponent, ItemInputComponent, SelectAccountPage],
})
export class SelectPh1ModalPage extends OverlayDirective<string> {
  protected listadoPh1: string[] = [];

  private readonly links = inject(EnlaceDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly ph1 = inject(Ph1Service);

  /**
   * Fetches the PH1 codes of a point of sale. Ignores taps on other points of sale until the codes have
   * arrived. Otherwise, a late response could show the codes of the wrong one.
   */
  protected selectAccount({ Id }: Account): Promise<void> {
    return once(this, () => this.findPh1(Id));
  }

  private async findPh1(accountId: string): Promise<void> {
    if (!this.links.isOnline()) return;
    const codes = await this.ph1.getPh1(accountId);
    if (codes?.length) this.listadoPh1 = codes;
    else if (codes)
      await this.notifications.showAlertAceptar('Aviso', 'Este punto de venta no tiene ningun Ph1');
  }
}
