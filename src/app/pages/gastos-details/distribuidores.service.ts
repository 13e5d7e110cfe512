import { inject, Injectable, resource } from '@angular/core';
import { GastoExcepcionalDataService } from '../../services/programme/gasto-excepcional-data.service';
import { NotificationsService, type Choice } from '../../services/screen/notifications.service';

/** Whose rows a part of the settlement shows. The same one chosen again is another choice: its rows are read anew. */
export interface DistributorChoice {
  /** Empty for all of them. */
  id: string;
}

/** The distributors that the settlement page offers. It provides this service to its parts. */
@Injectable()
export class DistribuidoresService {
  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly notifications = inject(NotificationsService);

  /** Nothing when they could not be read. */
  readonly list = resource({
    loader: ({ abortSignal }) => this.getDistribuidores(abortSignal),
  });

  private async getDistribuidores(left: AbortSignal): Promise<Choice[] | undefined> {
    const list = await this.gastos.getDistribuidores({
      loading: 'Descargando distribuidores...',
      left,
    });
    if (list && !list.length && !left.aborted)
      void this.notifications.showAlertAceptar('Aviso', 'No hay distribuidores');
    return list;
  }

  /** Lets the user choose one, or none; gives nothing when he leaves it as it is. */
  async ask(choice?: DistributorChoice): Promise<DistributorChoice | undefined> {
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
