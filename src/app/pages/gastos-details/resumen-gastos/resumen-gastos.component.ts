import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { FilterButtonComponent } from '../../../components/basics/filter-button.component';
import { AmountCellComponent } from '../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../components/basics/tables/empty-row.component';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { writeWhole } from '../../../services/utils/numbers';
import { DistribuidoresService, type DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';
import { withChoices, type FilterChoice } from '../filter-choices';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { LiquidacionService } from '../liquidacion.service';

/** What one point of sale has cost one distributor, in euros. */
interface ResumenGasto {
  /** Its customer code. */
  idDistribuidor: string;
  nombreDistribuidor: string;
  codigoPdv: string;
  nombrePdv: string;
  importeAnioActual: number;
  importeAnioAnterior: number;
  importeTotalAnioAnterior: number;
}

/** "Resumen Gastos": the exceptional expenses of each point of sale. */
@Component({
  selector: 'app-resumen-gastos',
  templateUrl: 'resumen-gastos.component.html',
  styleUrl: '../part.css',
  imports: [
    AmountCellComponent,
    EleccionDistribuidorComponent,
    EmptyRowComponent,
    FilterButtonComponent,
  ],
})
export class ResumenGastosComponent {
  private readonly distribuidores = inject(DistribuidoresService).list;
  private readonly liquidacion = inject(LiquidacionService);
  private readonly notifications = inject(NotificationsService);

  protected readonly choice = signal<DistributorChoice | undefined>(undefined);
  /** Until the user chooses one, those of all distributors, as soon as these are known. */
  protected readonly gastos = resource({
    params: () => this.choice() ?? (this.distribuidores.value() && { id: '' }),
    loader: ({ params, abortSignal }) => this.obtenerGastos(params.id, abortSignal),
  });
  /** Newly read rows are shown whole, until the user filters them again. */
  protected readonly visibles = linkedSignal(() => this.gastos.value() ?? []);
  /** What is missing while there are no rows. */
  protected readonly source = computed(() =>
    this.choice() || this.distribuidores.value() ? this.gastos : this.distribuidores,
  );

  private pdvs: FilterChoice[] = [];
  private filtros = noFiltros;

  protected readonly writeWhole = writeWhole;

  protected async filtrarGastos(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarGastosDetailsModalComponent, {
      filtros: this.filtros,
      pdvs: this.pdvs,
    });
    if (!filtros) return;
    this.filtros = filtros;
    const { pdv } = filtros;
    this.visibles.set(
      (this.gastos.value() ?? []).filter(({ codigoPdv }) => !pdv || `${codigoPdv}` === pdv),
    );
  }

  private async obtenerGastos(
    distribuidor: string,
    left: AbortSignal,
  ): Promise<ResumenGasto[] | undefined> {
    const answer = await this.liquidacion.get<{ gastoExcepcional?: ResumenGasto[] }>(
      'getResumenGastos',
      distribuidor,
      { loading: 'Descargando gastos excepcionales...', left },
    );
    const rows = answer?.gastoExcepcional;
    const found = rows?.map(({ codigoPdv: id, nombrePdv: nombre }) => ({ id, nombre })) ?? [];
    this.pdvs = withChoices(this.pdvs, found);
    return rows;
  }
}
