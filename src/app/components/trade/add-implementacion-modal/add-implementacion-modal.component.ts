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
 * Begins a request for cooling equipment and visibility material: a point of sale, then the promotional sheets. For
 * a support case it only picks the point of sale, and closes with it.
 */
@Component({
  selector: 'add-implementacion-modal',
  templateUrl: 'add-implementacion-modal.component.html',
  imports: [SelectAccountPage, SelectFichasPage],
})
export class AddImplementacionModalComponent extends OverlayDirective<Account> {
  /** Given, no point of sale is asked for. */
  readonly cuenta = input<Account>();
  /** There is nothing to go back to. */
  readonly volver = input(false);
  /** The sheets of a request that is under way. */
  readonly implementacionesFrostel = input<ImplementacionFrostel[]>([]);
  readonly crearCaso = input(false);

  private readonly envio = inject(ImplementationRequestService);
  private readonly notifications = inject(NotificationsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  private readonly screens = inject(ScreensService);

  protected readonly account = linkedSignal(() => this.cuenta());
  /** The step that is not on screen waits as the user left it. */
  protected readonly isChosen = linkedSignal(() => !!this.cuenta());

  protected selectAccount(account: Account): void {
    const obstacle = obstacleOfOutlet(account);
    if (this.crearCaso()) void this.close(account);
    else if (obstacle) void this.notifications.showToast(obstacle);
    else {
      this.account.set(account);
      this.isChosen.set(true);
    }
  }

  protected back(): void {
    if (this.cuenta()) void this.close();
    else this.isChosen.set(false);
  }

  protected async finish(sheets: ImplementacionFrostel[]): Promise<void> {
    await once(this, async () => {
      const isNew = !this.implementacionesFrostel().length;
      // The one before may not have been sent. The user who wants to go on with it is led there.
      if (!isNew || (await this.envio.askToReplace()))
        this.request.setListadoImplementacionesFrostel(sheets);
      await this.close();
      // The page of a request that is under way lies below already.
      if (isNew) this.screens.openImplementationRequest();
    });
  }
}
