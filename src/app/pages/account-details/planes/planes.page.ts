import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { TableOrder } from '../../../components/basics/tables/sort-head/table-order';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { ResumenPlanesComponent } from '../../../components/trade/resumen-planes/resumen-planes.component';
import type { Account } from '../../../models/account';
import { ImplementacionDataService } from '../../../services/data/implementacion-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { TodayService } from '../../../services/screen/today.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import { ImplementationRowsService } from '../../../services/trade/implementation-rows.service';
import { obstacleOfOutlet } from '../../../services/trade/request-obstacles';
import type { ObjetoHorecaCabecera } from '../../../services/trade/trade-answers';
import { AccountDetailsService } from '../account-details.service';
import { CabeceraHorecaComponent } from './cabecera-horeca/cabecera-horeca.component';
import { PlanesPh1Component } from './planes-ph1/planes-ph1.component';

enum Segment {
  planes,
  /**
   * Tab without any content. A tap on it opens the form for a new installation of promotional material, and
   * the previous tab stays selected.
   */
  implementaciones,
  dashboard,
}
const tabKeys = ['tabPlanesTapforge', 'tabImplementacionesFrostel', 'tabDashboard'];

/**
 * "Planes Trade Mkt" tab of a point of sale: its trade-marketing plans, its requests to trade marketing, and
 * installations of promotional material.
 */
@Component({
  selector: 'page-planes',
  templateUrl: 'planes.page.html',
  styleUrl: 'planes.page.css',
  host: { class: 'inner-pages' },
  imports: [
    AccountTabsComponent,
    CabeceraHorecaComponent,
    PlanesPh1Component,
    ResumenPlanesComponent,
    RetryComponent,
  ],
})
export class PlanesPage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly implementationRows = inject(ImplementationRowsService);
  private readonly today = inject(TodayService);
  private readonly trade = inject(EntradaHorecaDataService);
  private readonly translate = inject(TranslateService);
  private readonly webview = inject(WebviewService);

  protected readonly Segment = Segment;
  protected readonly tabNames = tabKeys.map(
    (name) => this.translate.instant(`planes.${name}`) as string,
  );

  /** Message if the user can't select a PH1 because there is none, otherwise an empty text. */
  protected readonly noPh1Message = computed(() => {
    if (this.details.ph1Selected()?.length !== 0) return '';
    return this.details.ph1Failed()
      ? 'No se han podido descargar los PH1.'
      : 'No se ha encontrado ningún PH1 de este punto de venta.';
  });

  /**
   * Data of the selected PH1 that the header shows. It is part of the response with the plans or requests.
   */
  protected readonly objetoSalidaHoreca = signal<ObjetoHorecaCabecera>({});
  private readonly year = computed(() => this.today.day().getFullYear());
  /**
   * View that the user has opened: the trade-marketing plans, or the summary with this year's requests to
   * trade marketing. `ph1` is the PH1 whose data is downloaded when the view opens. When a new year begins,
   * the summary is downloaded again.
   */
  protected readonly currentView = linkedSignal<number, { segment: Segment; ph1?: string }>({
    source: this.year,
    computation: (_, previous) =>
      previous?.value.segment === Segment.dashboard
        ? { segment: Segment.dashboard, ph1: untracked(this.objetoSalidaHoreca).ph1 }
        : (previous?.value ?? { segment: Segment.planes }),
  });

  protected readonly planes = resource({
    params: () => this.ph1Of(Segment.planes),
    loader: ({ params, abortSignal }) => this.fetchPlans(params, abortSignal),
  });
  /**
   * Whether to show the budgets of all plans until the user selects a plan. True after the user has opened
   * another view and returned to the plans, and false after the user has selected a PH1 in the header.
   */
  protected readonly todas = computed(() => this.planes.status() === 'resolved');
  protected readonly solicitudes = resource({
    params: () => {
      const ph1 = this.ph1Of(Segment.dashboard);
      return ph1 ? { ph1, year: this.year() } : undefined;
    },
    loader: async ({ params: { ph1 }, abortSignal }) =>
      (await this.fetchRequests(ph1, abortSignal))?.solicitudes,
  });
  protected readonly implementaciones = new TableOrder(
    () =>
      this.implementations
        .getImplementacionesByPdv(this.account().Id)
        .map((implementation) => this.implementationRows.rowOf(implementation)),
    'Nombre_ficha_promocional',
    { id: 'Id' },
  );

  protected readonly fetchPlans = (idPH1: string, abortSignal: AbortSignal) =>
    this.trade.consultaPlan({ ...this.trade.gestor, idPH1, agrupador: 'acciones' }, abortSignal);
  protected readonly fetchRequests = (idPH1: string, abortSignal: AbortSignal) =>
    this.trade.consultaResumen({ idPH1, anio: this.year(), estado: '0' }, abortSignal);

  protected async onSegmentChange(segment: Segment): Promise<void> {
    if (segment === Segment.implementaciones) await this.crearImplementacion();
    else this.currentView.set({ segment, ph1: this.objetoSalidaHoreca().ph1 });
  }

  private async crearImplementacion(): Promise<void> {
    const cuenta = this.account();
    const obstacle = obstacleOfOutlet(cuenta);
    if (obstacle) await this.notifications.showAlertAceptar('Aviso', obstacle);
    else if (this.webview.isOnline())
      await this.notifications.openModal(AddImplementacionModalComponent, { cuenta, volver: true });
  }

  private ph1Of(view: Segment): string | undefined {
    const { segment, ph1 } = this.currentView();
    return segment === view ? ph1 : undefined;
  }
}
