import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { editIconPath, flechaVerde } from '../../../../constants/pictures';
import type { Event } from '../../../../models/event';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EventDataService } from '../../../../services/data/event-data.service';
import { lookup } from '../../../../services/data/lookup';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { ApexService } from '../../../../services/org/apex.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { HttpService } from '../../../../services/org/http.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { ScreensService } from '../../../../services/screen/screens.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { decimalAdjust1, roundTo, formatPercentage } from '../../../../services/utils/numbers';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { RingComponent } from '../../../basics/chart/ring.component';
import { IconButtonComponent } from '../../../basics/icon-button.component';
import { TrendComponent } from '../../../basics/trend.component';
import { ModificarVisitaModalComponent } from '../modificar-visita-modal/modificar-visita-modal.component';

/** Key figure of a point of sale. It is null or undefined if the org doesn't know it. */
type Figure = number | null | undefined;
interface Compliance {
  numeroPorcentaje?: Figure;
  numeroPorcentajeAnterior?: Figure;
  /** Month to which the key figures belong. January is 1. */
  mes?: number;
}
type Volumes = Record<string, { acumuladoAcVentaAnioActual?: Figure } | undefined>;

/**
 * Two cards at the top of a visit: one with the point of sale and the time of the visit, and one with key
 * figures, such as the sales volume.
 */
@Component({
  selector: 'app-outlet-card',
  templateUrl: 'outlet-card.component.html',
  styleUrl: 'outlet-card.component.css',
  imports: [IconButtonComponent, IonButton, RingComponent, TrendComponent],
})
export class OutletCardComponent {
  readonly eventSF = input.required<Event>();
  /** Whether the visit was opened from the account's history, which lists past visits. */
  readonly isPast = input(false);

  protected readonly dates = inject(DateUtilsService);
  private readonly accounts = inject(AccountDataService);
  private readonly apex = inject(ApexService);
  private readonly downloads = inject(DownloadsService);
  private readonly edits = inject(VisitEditsService);
  protected readonly events = inject(EventDataService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly screens = inject(ScreensService);
  private readonly segmentations = inject(SegmentacionDataService);

  protected readonly pictures = { editIconPath, flechaVerde };
  private readonly estadoVisita = this.picklists.of(this.events.apiName, 'Velmo_fld_estado__c');
  private readonly frenteSelect = this.picklists.of(this.segmentations.apiName, 'KX_fld_frente__c');
  private readonly canalSelect = this.picklists.of(this.segmentations.apiName, 'KX_fld_canal__c');

  protected readonly account = lookup(() =>
    this.accounts.getAccountById(this.eventSF().Velmo_fld_cuenta__c),
  );
  protected readonly estado = computed(() =>
    getLabelByPicklistValue(this.eventSF().Velmo_fld_estado__c, this.estadoVisita()),
  );
  protected readonly visitaEditable = computed(() => this.edits.isEditable(this.eventSF()));

  protected readonly tasaFuga = computed(() => this.account()?.KX_fld_tasadeFuga__c);
  /**
   * ID of the account. The key figures are only requested again if it changes, not if the user edits the visit or
   * the account.
   */
  private readonly accountId = computed(() => this.account()?.Id);
  private readonly kpi = resource({
    params: this.accountId,
    loader: ({ params, abortSignal }) => this.getKPI(params, abortSignal),
  });
  private readonly compliance = computed(() => this.kpi.value() ?? {});
  protected readonly cunplimientoPicos = computed(() => this.compliance().numeroPorcentaje);
  protected readonly cunplimientoPicosDif = computed(() => {
    const { numeroPorcentaje: current, numeroPorcentajeAnterior: previous } = this.compliance();
    return isKnown(current) && isKnown(previous)
      ? formatPercent(roundTo(current - previous, 2))
      : '';
  });
  protected readonly mes = computed(() =>
    this.dates.getMonthName((this.compliance().mes ?? 0) - 1).toUpperCase(),
  );
  protected readonly volumen = resource({
    params: this.accountId,
    loader: ({ params }) => this.getKPIVolumen(params),
  });

  protected readonly formatPercent = formatPercent;

  protected formatVolume(litres: Figure): string {
    return isKnown(litres) ? decimalAdjust1(litres) : '–';
  }

  /**
   * Opens the assortment of the point of sale. Tells the user if there is none, because the point of sale has
   * no channel or no front.
   */
  protected async verSurtido(): Promise<void> {
    if (!this.isSegmented() && !(await this.downloads.ensureComplete('segmentacion', 'picklists')))
      return;
    if (this.isSegmented()) this.screens.openAccountOf(this.eventSF(), 'picos');
    else
      void this.notifications.showAlertAceptar(
        'Acceso Surtido',
        'No ha sido posible acceder a surtidos. El punto de venta debe tener canal y frente para poder tener acceso.',
      );
  }

  protected verVolumen(): void {
    this.screens.openAccountOf(this.eventSF(), 'volumen');
  }

  protected modificarFechaVisita(): void {
    void this.notifications.openModal(ModificarVisitaModalComponent, { visita: this.eventSF() });
  }

  private isSegmented(): boolean {
    const { KX_fld_frente__c: front, KX_fld_canal__c: channel } =
      this.segmentations.getSegmentacionByPdv(this.eventSF().Velmo_fld_cuenta__c);
    return (
      !!getLabelByPicklistValue(front, this.frenteSelect()) &&
      !!getLabelByPicklistValue(channel, this.canalSelect())
    );
  }

  /**
   * Fetches the compliance with the assortment. If that fails, tells the user, unless they have moved to another tab
   * or page.
   */
  private async getKPI(id: string, abortSignal: AbortSignal): Promise<Compliance | undefined> {
    // The org's service accepts the account's ID after "/" or after "?". Visits in the account's history use
    // "/".
    const route = this.isPast() ? `vision360/${id}` : `vision360?${id}`;
    try {
      return await this.loading.whileReading(
        '',
        () => this.apex.request<Compliance>(route, { extraParses: 1 }),
        abortSignal,
      );
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequestMessage('obtener los datos', error),
      );
      return undefined;
    }
  }

  private async getKPIVolumen(id: string): Promise<Figure> {
    try {
      const volumes = await this.http.postApexRest<Volumes>('home', [id]);
      return volumes[id]?.acumuladoAcVentaAnioActual;
    } catch (error) {
      console.error(error);
      return undefined;
    }
  }
}

const isKnown = (figure: Figure): figure is number => figure !== null && figure !== undefined;

const formatPercent = (figure: Figure) => (isKnown(figure) ? `${formatPercentage(figure)}%` : '–');
