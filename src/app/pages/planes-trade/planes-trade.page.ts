import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { IonContent, type ViewWillEnter, type ViewWillLeave } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { TableOrder } from '../../components/basics/tables/sort-head/table-order';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { EntradaHorecaDataService } from '../../services/trade/entrada-horeca-data.service';
import { ImplementationRowsService } from '../../services/trade/implementation-rows.service';
import {
  headerOf,
  type ObjetoHorecaCabecera,
  type RespuestaPlanes,
} from '../../services/trade/trade-answers';
import { TradeRefreshService } from '../../services/trade/trade-refresh.service';
import { CabeceraPlanesHorecaComponent } from './cabecera-planes-horeca/cabecera-planes-horeca.component';
import { DashboardComponent } from './dashboard/dashboard.component';
import { FiltroImplementacionesComponent } from './filtro-implementaciones/filtro-implementaciones.component';
import {
  emptyFilterFor,
  filterImplementations,
} from './filtro-implementaciones/implementation-filter';
import { ListadoImplementacionesComponent } from './listado-implementaciones/listado-implementaciones.component';
import { ListadoTapforgeComponent } from './listado-tapforge/listado-tapforge.component';
import { PlanesTapforgeComponent } from './planes-tapforge/planes-tapforge.component';
import { PromocionesComponent } from './promociones/promociones.component';

/** Tabs of the page, each with several views. The titles are translation keys. */
const segments = [
  {
    title: 'activaciones.titulo',
    views: [
      { id: 'planes', title: 'planesTF.titulo' },
      { id: 'promociones', title: 'promociones.title' },
      { id: 'dashboard', title: 'dashboard.titulo' },
    ],
  },
  {
    title: 'solicitudes.titulo',
    views: [
      { id: 'implementaciones', title: 'implementaciones.title' },
      { id: 'solicitudes', title: 'planesTF.titulo' },
    ],
  },
];

/**
 * Page "Planes Trade Mkt": the sales manager's trade-marketing plans with their budgets, and the promotional
 * sheets with the user's quotas. Also lists the sales manager's own trade-marketing requests, and the
 * installations that any user has requested.
 */
@Component({
  selector: 'page-planes-trade',
  templateUrl: 'planes-trade.page.html',
  styleUrl: 'planes-trade.page.css',
  imports: [
    AccountTabsComponent,
    CabeceraPlanesHorecaComponent,
    DashboardComponent,
    FiltroImplementacionesComponent,
    IonContent,
    ListadoImplementacionesComponent,
    ListadoTapforgeComponent,
    PageHeaderComponent,
    PlanesTapforgeComponent,
    PromocionesComponent,
    WhenReadDirective,
  ],
})
export class PlanesTradePage implements ViewWillEnter, ViewWillLeave {
  private readonly refresh = inject(TradeRefreshService);
  private readonly trade = inject(EntradaHorecaDataService);
  private readonly translate = inject(TranslateService);

  protected readonly segmentNames = this.namesOf(segments);
  protected readonly segment = signal(0);
  protected readonly viewNames = computed(() => this.namesOf(segments[this.segment()].views));
  /** Index of the selected view in each tab. */
  private readonly viewIndexes = signal(segments.map(() => 0));
  protected readonly viewIndex = computed(() => this.viewIndexes()[this.segment()]);
  protected readonly view = computed(() => segments[this.segment()].views[this.viewIndex()].id);

  /**
   * Aborts the downloads of the page when the user leaves it. Each time the user opens the page, it gets a
   * new `AbortController`.
   */
  private readonly visit = signal<AbortController | undefined>(undefined);
  /**
   * Trade-marketing plans, which are downloaded each time the user opens the page. Views without these plans
   * don't wait for the download.
   */
  protected readonly planes = resource({
    params: () => this.visit()?.signal,
    loader: ({ params: abortSignal }) =>
      this.trade.consultaPlan({ ...this.trade.gestor, agrupador: 'acciones' }, abortSignal, ''),
  });
  /**
   * Data for the header of the page, from the latest successful response. The header keeps this data during
   * the next download, even if the download fails.
   */
  protected readonly objetoSalidaHoreca = linkedSignal<
    RespuestaPlanes | undefined,
    ObjetoHorecaCabecera
  >({
    source: this.planes.value,
    computation: (answer, previous) =>
      answer?.incidenciaGc ? headerOf('', answer) : (previous?.value ?? {}),
  });

  protected readonly implementaciones = inject(ImplementationRowsService).all;
  protected readonly filtro = signal(emptyFilterFor(''));
  /**
   * Installations that match the filter, in the order in which the user has sorted the list in the summary.
   * If the filter or a refresh adds or removes rows, the list returns to the org's order.
   */
  protected readonly orden = new TableOrder(
    () => filterImplementations(this.implementaciones(), this.filtro()),
    'Nombre_ficha_promocional',
    { id: 'Id' },
  );

  /**
   * Downloads the plans, the quotas and the installations again. Until they arrive, the page shows the
   * previous ones.
   */
  ionViewWillEnter(): void {
    this.filtro.set(emptyFilterFor(''));
    this.visit.set(new AbortController());
    void this.refresh.refreshData();
  }

  /** Aborts the running downloads, so that the user doesn't see an error message if they fail. */
  ionViewWillLeave(): void {
    this.visit()?.abort();
  }

  protected selectView(index: number): void {
    this.viewIndexes.update((indexes) => indexes.with(this.segment(), index));
  }

  private namesOf(entries: { title: string }[]): string[] {
    return entries.map(({ title }) => (this.translate.instant(title) as string).toUpperCase());
  }
}
