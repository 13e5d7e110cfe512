import { inject, Injectable } from '@angular/core';
import { SelectsAccountPage } from '../../../components/accounts/select-accounts/select-accounts.page';
import type { ElementPYL, SalidaPYL } from '../../../models/policy';
import { ApexService } from '../../../services/org/apex.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { removeDuplicates } from '../../../services/utils/lists';
import { withReason } from '../../../services/utils/messages';
import { AccountDetailsService } from '../account-details.service';

/** Downloads the profit and loss of an account, and lets the user filter it by origin. */
@Injectable()
export class PylService {
  private readonly apex = inject(ApexService);
  private readonly details = inject(AccountDetailsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Downloads the profit and loss of the account with this code. If the download fails, tells the user, and
   * returns the figures of the last successful download, if there was one.
   */
  async obtenerDatosPyL(idPdv: string, abortSignal: AbortSignal): Promise<SalidaPYL | null> {
    this.details.tablePLY.set('1');
    try {
      const response = await this.loading.whileReading(
        'Descargando datos P&L',
        () =>
          this.apex.request<{ dataRow?: ElementPYL[] | null }>(
            `getPylDataTable?idPdv=${encodeURIComponent(idPdv)}`,
          ),
        abortSignal,
      );
      if (response) this.updateDetails(response.dataRow ?? []);
    } catch (error) {
      this.apex.showReason(
        error,
        withReason('Problemas durante la descarga de datos de P&L', error),
      );
    }
    return this.details.salidaPYL();
  }

  /**
   * Lets the user select origins, which are listed with their distributors. If none is selected, the figures
   * include all origins.
   */
  async onClickDis(): Promise<void> {
    const { disSelected } = this.details;
    const selectedOrigins = await this.notifications.openModal(SelectsAccountPage, {
      booleanosCustom: disSelected(),
      title: 'Distribuidores',
    });
    if (selectedOrigins) disSelected.set(selectedOrigins);
  }

  private updateDetails(listaElementPYL: ElementPYL[]): void {
    const withOrigin = listaElementPYL.filter(({ Origen }) => Origen);
    this.details.salidaPYL.set({ listaElementPYL });
    this.details.disSelected.set(
      removeDuplicates(withOrigin, 'Origen').map(({ distribuidor, Origen }) => ({
        id: String(Origen),
        name: `${distribuidor}_${Origen}`,
        selected: false,
      })),
    );
  }
}
