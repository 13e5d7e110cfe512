import { Component, inject, input, linkedSignal } from '@angular/core';
import type { Account } from '../../../models/account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import type { ImplementacionFrostel } from '../../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../../services/trade/implementacion-frostel-data.service';
import { ImplementationRequestService } from '../../../services/trade/implementation-request.service';
import { obstacleOfOutlet } from '../../../services/trade/request-obstacles';
import { once } from '../../../services/utils/once';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { SelectAccountPage } from '../../visits/add-activity-modal/select-account/select-account.page';
import { SelectFichasPage } from './select-fichas/select-fichas.page';

/**
 * Dialog that starts a request for cooling equipment and visibility material. The user selects a point of
 * sale, then the promotional sheets. For a support case, it closes with the selected point of sale.
 */
@Component({
  selector: 'add-implementacion-modal',
  templateUrl: 'add-implementacion-modal.component.html',
  imports: [SelectAccountPage, SelectFichasPage],
})
export class AddImplementacionModalComponent extends OverlayDirective<Account> {
  /** Point of sale of the request. Without it, the user has to select one first. */
  readonly cuenta = input<Account>();
  /** Despite its name, true if there is no previous step to go back to. */
  readonly volver = input(false);
  /** Sheets of an existing draft, if the user wants to change them. */
  readonly implementacionesFrostel = input<ImplementacionFrostel[]>([]);
  readonly crearCaso = input(false);

  private readonly envio = inject(ImplementationRequestService);
  private readonly notifications = inject(NotificationsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  private readonly screens = inject(ScreensService);

  protected readonly account = linkedSignal(() => this.cuenta());
  /** Whether the point of sale is selected, so that the sheets are shown. The hidden step keeps its state. */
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
      // An earlier request may not have been sent yet. If the user wants to keep it, open that one.
      if (!isNew || (await this.envio.askToReplace()))
        this.request.setListadoImplementacionesFrostel(sheets);
      await this.close();
      // The page of an existing draft is already open below this dialog.
      if (isNew) this.screens.openImplementationRequest();
    });
  }
}
