import { inject, Injectable } from '@angular/core';
import { SelectsAccountPage } from '../../../components/select-accounts/select-accounts.page';
import type { Account } from '../../../models/account';
import type { ElementPYL } from '../../../models/policy';
import { ApexService } from '../../../services/apex.service';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
import { removeDuplicates } from '../../../services/utils/lists';
import { AccountDetailsService, VolumePage } from '../account-details.service';

/** Gets the profit and loss of an account for the page that shows it. */
@Injectable()
export class PylService {
  private readonly apex = inject(ApexService);
  private readonly details = inject(AccountDetailsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /** Leads to the page in any case: after a failure it shows what it had, which may be nothing. */
  async obtenerDatosPyL({ KX_fld_id__c }: Account): Promise<void> {
    const { disSelected, optVolume, salidaPYL, tablePLY } = this.details;
    tablePLY.set('1');
    try {
      const { dataRow } = await this.loading.during('Descargando datos P&L', () =>
        this.apex.request<{ dataRow?: ElementPYL[] | null }>(
          `getPylDataTable?idPdv=${encodeURIComponent(KX_fld_id__c)}`,
        ),
      );
      const listaElementPYL = dataRow ?? [];
      salidaPYL.set({ listaElementPYL });
      disSelected.set(
        removeDuplicates(listaElementPYL, 'Origen').map(({ distribuidor, Origen }) => ({
          id: String(Origen),
          name: `${distribuidor}_${Origen}`,
          selected: false,
        })),
      );
    } catch (error) {
      salidaPYL.update((held) => held ?? { listaElementPYL: [] });
      this.apex.notice(error, 'Problemas durante la descarga de datos de P&L');
    }
    optVolume.set(VolumePage.ProfitAndLoss);
  }

  /** Without a choice the figures of all count. */
  async onClickDis(): Promise<void> {
    const { disSelected } = this.details;
    const chosen = await this.notifications.openModal(SelectsAccountPage, {
      booleanosCustom: disSelected(),
      title: 'Distribuidores',
    });
    if (chosen) disSelected.set(chosen);
  }
}
