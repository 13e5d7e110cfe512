import { inject, Injectable } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../data/account-data.service';
import { EnlaceDataService } from '../data/enlace-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ScreensService } from '../screen/screens.service';
import { failedRequestMessage } from '../utils/messages';
import { once } from '../utils/once';
import type { ImplementacionFrostel } from './cooling-order';
import { ImplementacionFrostelDataService } from './implementacion-frostel-data.service';
import { ImplementationRequestService } from './implementation-request.service';
import { ImplementationRowsService } from './implementation-rows.service';
import { SavedRequestService } from './saved-request.service';

/**
 * Reopens a request for promotional material so that the user can send its missing service order. Also works
 * if the request was made on another tablet.
 */
@Injectable({ providedIn: 'root' })
export class DueOrderService {
  private readonly accounts = inject(AccountDataService);
  private readonly currentRequest = inject(ImplementacionFrostelDataService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly requests = inject(ImplementationRequestService);
  private readonly savedRequests = inject(SavedRequestService);
  private readonly screens = inject(ScreensService);
  private readonly tableRows = inject(ImplementationRowsService);

  open(implementation: Implementacion): Promise<void> {
    return once(this, async () => {
      if (!this.requests.isAwaitingOrder(implementation)) {
        const items = await this.loadRequest(implementation);
        if (!items) return;
        // Ask the user first, because the reopened request replaces the one that they are preparing.
        if (await this.requests.askToReplace())
          this.currentRequest.setListadoImplementacionesFrostel(items);
      }
      this.screens.openImplementationRequest();
    });
  }

  /**
   * Rebuilds the request for promotional material from its installations in the org. If the service order was
   * already sent, or if the installations can't be read, tells the user and returns undefined.
   */
  private async loadRequest({
    VELMO_fld_cuenta__c,
  }: Implementacion): Promise<ImplementacionFrostel[] | undefined> {
    if (!this.links.isOnline()) return undefined;
    const account = this.accounts.getAccountById(VELMO_fld_cuenta__c)!;
    try {
      return await this.loading.whileReading('Cargando la solicitud…', async () => {
        const rows = await this.implementations.fetchOwn(account.Id);
        const dueRows = rows.filter((row) => this.tableRows.rowOf(row).ordenPendiente);
        if (dueRows.length) return this.savedRequests.restore(dueRows, account);
        void this.notifications.showToast('La orden de servicio ya se ha enviado.');
        await this.implementations.refresh();
        return undefined;
      });
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(failedRequestMessage('abrir la solicitud', error));
      return undefined;
    }
  }
}
