import { inject, Injectable, resource } from '@angular/core';
import { GastoExcepcionalDataService } from '../../services/programme/gasto-excepcional-data.service';
import { NotificationsService, type Choice } from '../../services/screen/notifications.service';

/**
 * Selected distributor of a settlement tab. Selecting the same one again creates a new object, which reloads
 * the rows.
 */
export interface DistributorChoice {
  /** Distributor ID, or an empty text for all distributors. */
  id: string;
}

/** Distributors of the settlement page, shared by its tabs. */
@Injectable()
export class DistribuidoresService {
  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly notifications = inject(NotificationsService);

  /** List of distributors. Undefined if the download failed. */
  readonly list = resource({
    loader: ({ abortSignal }) => this.getDistribuidores(abortSignal),
  });

  private async getDistribuidores(abortSignal: AbortSignal): Promise<Choice[] | undefined> {
    const list = await this.gastos.getDistribuidores({
      loading: 'Descargando distribuidores...',
      abortSignal,
    });
    if (list && !list.length && !abortSignal.aborted)
      void this.notifications.showAlertAceptar('Aviso', 'No hay distribuidores');
    return list;
  }

  /** Lets the user select a distributor or "Ninguno". Resolves to undefined if they cancel. */
  async selectDistributor(choice?: DistributorChoice): Promise<DistributorChoice | undefined> {
    const id = await this.notifications.showChoice(
      'Filtrar por distribuidor',
      [...(this.list.value() ?? []), { value: '', label: 'Ninguno' }],
      choice?.id ?? '',
    );
    return id === undefined ? undefined : { id };
  }

  nameOf({ id }: DistributorChoice): string {
    return this.list.value()?.find(({ value }) => value === id)?.label ?? '';
  }
}
