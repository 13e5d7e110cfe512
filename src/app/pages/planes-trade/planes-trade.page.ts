import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { IonContent, type ViewWillEnter, type ViewWillLeave } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../components/account-tabs/account-tabs.component';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';
import { TableOrder } from '../../components/sort-head/table-order';
import { WhenReadDirective } from '../../components/when-read.directive';
import { EntradaHorecaDataService } from '../../services/data/entrada-horeca-data.service';
import { LoadingService } from '../../services/loading.service';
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
import { filterBy, filterImplementations } from './filtro-implementaciones/implementation-filter';
import { ListadoImplementacionesComponent } from './listado-implementaciones/listado-implementaciones.component';
import { ListadoTapforgeComponent } from './listado-tapforge/listado-tapforge.component';
import { PlanesTapforgeComponent } from './planes-tapforge/planes-tapforge.component';
import { PromocionesComponent } from './promociones/promociones.component';

/** The segments with their views, which go by their names in the dictionary. */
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

/** "Planes Trade Mkt": plans, budgets and requests of a manager, and the promotional sheets with his quotas. */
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
  private readonly loading = inject(LoadingService);
  private readonly refresh = inject(TradeRefreshService);
  private readonly trade = inject(EntradaHorecaDataService);
  private readonly translate = inject(TranslateService);

  protected readonly segmentNames = this.namesOf(segments);
  protected readonly segment = signal(0);
  protected readonly viewNames = computed(() => this.namesOf(segments[this.segment()].views));
  /** Place of the view that each segment shows. */
  private readonly chosen = signal(segments.map(() => 0));
  protected readonly place = computed(() => this.chosen()[this.segment()]);
  protected readonly view = computed(() => segments[this.segment()].views[this.place()].id);

  /** When the user came here, unless he has left. */
  private readonly entered = signal<Date | undefined>(undefined);
  /** Read each time, before the plans. */
  private readonly datos = resource({
    params: () => this.entered(),
    loader: ({ params, abortSignal }) =>
      this.loading.during(
        'Descargando datos adicionales',
        async () => {
          await this.refresh.refreshData();
          return params;
        },
        abortSignal,
      ),
  });
  protected readonly planes = resource({
    params: () => this.datos.value(),
    loader: ({ abortSignal }) =>
      this.trade.consultaPlan({ ...this.trade.gestor, agrupador: 'acciones' }, abortSignal),
  });
  /** It stays while the next answer is on its way, and if none comes. */
  protected readonly objetoSalidaHoreca = linkedSignal<
    RespuestaPlanes | undefined,
    ObjetoHorecaCabecera
  >({
    source: this.planes.value,
    computation: (answer, former) =>
      answer?.incidenciaGc ? headerOf('', answer) : (former?.value ?? {}),
  });

  protected readonly implementaciones = inject(ImplementationRowsService).all;
  protected readonly filtro = signal(filterBy(''));
  /** As the user has sorted them, until there are others. */
  protected readonly implementacionesTabla = linkedSignal(() =>
    filterImplementations(this.implementaciones(), this.filtro()),
  );
  protected readonly orden = new TableOrder(this.implementacionesTabla, 'Nombre_ficha_promocional');

  ionViewWillEnter(): void {
    this.filtro.set(filterBy(''));
    this.entered.set(new Date());
  }

  /** Whatever is on its way is not waited for any more. */
  ionViewWillLeave(): void {
    this.entered.set(undefined);
  }

  protected choose(place: number): void {
    this.chosen.update((places) => places.with(this.segment(), place));
  }

  private namesOf(entries: { title: string }[]): string[] {
    return entries.map(({ title }) => (this.translate.instant(title) as string).toUpperCase());
  }
}
