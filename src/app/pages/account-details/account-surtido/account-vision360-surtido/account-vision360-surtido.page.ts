import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { CustomPopoverComponent } from '../../../../components/basics/custom-popover/custom-popover.component';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { TrendComponent } from '../../../../components/basics/trend.component';
import { informacionPolitica } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { ApexService } from '../../../../services/org/apex.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { PicosModalComponent } from '../picos-modal/picos-modal.component';
import { SurtidoTileComponent } from '../surtido-tile/surtido-tile.component';
import {
  cardsOfSurtido,
  figuresOf,
  percent,
  trafficLight,
  type SurtidoResponse,
  type SurtidoPdv,
} from './surtido';

/**
 * "Surtido" section of the PICOS tab: brands that a point of sale should sell, separated into missing and
 * sold ones.
 */
@Component({
  selector: 'page-account-vision360-surtido',
  templateUrl: 'account-vision360-surtido.page.html',
  styleUrl: 'account-vision360-surtido.page.css',
  imports: [IonButton, RetryComponent, SurtidoTileComponent, TranslatePipe, TrendComponent],
})
export class AccountVision360SurtidoPage {
  readonly account = input.required<Account>();

  private readonly apex = inject(ApexService);
  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);

  protected readonly informacionPolitica = informacionPolitica;
  protected readonly percent = percent;
  protected readonly trafficLight = trafficLight;

  protected readonly response = resource({
    params: () => this.account().Id,
    loader: ({ params, abortSignal }) => this.getSurtido(params, abortSignal),
  });
  protected readonly figures = computed(() => {
    const response = this.response.value();
    return response && figuresOf(response, this.dates);
  });
  protected readonly cards = computed(() => {
    const response = this.response.value();
    return response && cardsOfSurtido(response);
  });

  protected showCumplimientoPicos(downLimit: number, upLimit: number): void {
    void this.notifications.openPopover(CustomPopoverComponent, { type: 2, downLimit, upLimit });
  }

  protected goToSurtido(surtidosList: SurtidoPdv[], vol: boolean): void {
    void this.notifications.openModal(
      PicosModalComponent,
      { surtidosList, vol },
      { isReadOnly: true },
    );
  }

  /**
   * Fetches the assortment. Resolves with null if the request fails. Tells the user if the request fails or
   * the response lacks necessary data.
   */
  private async getSurtido(
    accountId: string,
    abortSignal: AbortSignal,
  ): Promise<SurtidoResponse | null> {
    const options = { abortSignal, loading: 'Descargando Surtido', task: 'obtener el surtido' };
    const response = await this.apex.get<SurtidoResponse>(`getSurtidoPdv/${accountId}`, options);
    if (response && !cardsOfSurtido(response)) this.apex.showError(undefined, options);
    return response ?? null;
  }
}
