import { inject, Injectable, resource } from '@angular/core';
import { GastoExcepcionalDataService } from '../../services/programme/gasto-excepcional-data.service';
import { NotificationsService, type Choice } from '../../services/screen/notifications.service';
import { PagesService } from '../../services/screen/pages.service';

/**
 * Distributor that is selected on a tab of the settlement page. Selecting the same distributor again creates
 * a new object, which makes the tab download its rows again.
 */
export interface DistributorChoice {
  /** ID of the distributor, or an empty text for all distributors. */
  id: string;
}

/** Distributors to choose from on the settlement page. All tabs of the page share this service. */
@Injectable()
export class DistribuidoresService {
  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);

  /** List of distributors. Undefined if its download has failed. */
  readonly list = resource({
    loader: ({ abortSignal }) => this.getDistribuidores(abortSignal),
  });

  private async getDistribuidores(abortSignal: AbortSignal): Promise<Choice[] | undefined> {
    const list = await this.gastos.getDistribuidores({
      loading: 'Descargando distribuidores...',
      abortSignal,
    });
    if (list && !list.length && !this.pages.hasLeftPage)
      void this.notifications.showAlertAceptar('Aviso', 'No hay distribuidores');
    return list;
  }

  /**
   * Lets the user select a distributor, or "Ninguno" for all distributors. Resolves with undefined if the
   * user cancels.
   */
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
