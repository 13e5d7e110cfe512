import { Component, inject, input, linkedSignal } from '@angular/core';
import type { Account } from '../../../models/account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import type { ImplementacionFrostel } from '../../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../../services/trade/implementacion-frostel-data.service';
import { ImplementationRequestService } from '../../../services/trade/implementation-request.service';
import { obstacleOfOutlet } from '../../../services/trade/request-obstacles';
import { once } from '../../../services/utils/once';
import { OverlayDirective, stepsHost } from '../../basics/dialog/overlay.directive';
import { SelectAccountPage } from '../../visits/add-activity-modal/select-account/select-account.page';
import { SelectFichasPage } from './select-fichas/select-fichas.page';

/**
 * Dialog to start a request for promotional material, such as refrigerators or parasols. The user selects a
 * point of sale, then promotional sheets. The dialog is also used for support requests: it then only returns
 * the selected point of sale.
 */
@Component({
  selector: 'add-implementacion-modal',
  templateUrl: 'add-implementacion-modal.component.html',
  host: stepsHost,
  imports: [SelectAccountPage, SelectFichasPage],
})
export class AddImplementacionModalComponent extends OverlayDirective<Account> {
  /** Point of sale that needs the material. If it is missing, the user has to select one first. */
  readonly cuenta = input<Account>();
  /** Despite its name, true if the dialog has no back button. */
  readonly volver = input(false);
  /**
   * Promotional sheets of a material request that the user has not sent yet. If the array is not empty, the
   * user changes which of these sheets are selected.
   */
  readonly implementacionesFrostel = input<ImplementacionFrostel[]>([]);
  readonly crearCaso = input(false);

  private readonly envio = inject(ImplementationRequestService);
  private readonly notifications = inject(NotificationsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  private readonly screens = inject(ScreensService);

  protected readonly account = linkedSignal(() => this.cuenta());
  /**
   * Whether the dialog shows the promotional sheets. Otherwise, it shows the points of sale. The hidden list
   * keeps its search text and its selection.
   */
  protected readonly showsSheets = linkedSignal(() => !!this.cuenta());

  protected selectAccount(account: Account): void {
    const obstacle = obstacleOfOutlet(account);
    if (this.crearCaso()) void this.close(account);
    else if (obstacle) void this.notifications.showToast(obstacle);
    else {
      this.account.set(account);
      this.showsSheets.set(true);
    }
  }

  protected back(): void {
    if (this.cuenta()) void this.close();
    else this.showsSheets.set(false);
  }

  protected async finish(sheets: ImplementacionFrostel[]): Promise<void> {
    await once(this, async () => {
      const isNew = !this.implementacionesFrostel().length;
      // The user may have an earlier material request that they have not sent yet. If they don't want to
      // replace it, open the earlier one.
      if (!isNew || (await this.envio.askToReplace()))
        this.request.setListadoImplementacionesFrostel(sheets);
      await this.close();
      // If the user has only changed an unsent material request, the page of this request is already open
      // below the dialog.
      if (isNew) this.screens.openImplementationRequest();
    });
  }
}
