import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { FilterButtonComponent } from '../../../components/basics/filter-button.component';
import { AmountCellComponent } from '../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../components/basics/tables/empty-row.component';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { formatWhole } from '../../../services/utils/numbers';
import { DistribuidoresService, type DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';
import { mergeChoices, type FilterChoice } from '../filter-choices';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { LiquidacionService } from '../liquidacion.service';

/** Exceptional expenses of one distributor for one point of sale, in euros. */
interface ResumenGasto {
  /** Customer code of the distributor. */
  idDistribuidor: string;
  nombreDistribuidor: string;
  codigoPdv: string;
  nombrePdv: string;
  importeAnioActual: number;
  importeAnioAnterior: number;
  importeTotalAnioAnterior: number;
}

/** "Resumen Gastos" tab: exceptional expenses for each point of sale. */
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
  /**
   * Expenses of the selected distributor, or of all distributors until the user has selected one. The
   * expenses of all distributors are downloaded after the list of distributors.
   */
  protected readonly gastos = resource({
    params: () => this.choice() ?? (this.distribuidores.value() && { id: '' }),
    loader: ({ params, abortSignal }) => this.obtenerGastos(params.id, abortSignal),
  });
  /**
   * Customer code of the point of sale by which the list is filtered. After each download, the list is complete
   * until the user filters it again.
   */
  protected readonly pdv = linkedSignal({ source: this.gastos.value, computation: () => '' });
  protected readonly visibles = computed(() =>
    (this.gastos.value() ?? []).filter(
      ({ codigoPdv }) => !this.pdv() || `${codigoPdv}` === this.pdv(),
    ),
  );
  /**
   * Download that explains why the table is empty, for example because it has failed. This is the download of
   * the distributors until it has finished, and then the download of the expenses.
   */
  protected readonly source = computed(() =>
    this.choice() || this.distribuidores.value() ? this.gastos : this.distribuidores,
  );

  private pdvs: FilterChoice[] = [];
  private filtros = noFiltros;

  protected readonly formatWhole = formatWhole;

  protected async filtrarGastos(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarGastosDetailsModalComponent, {
      filtros: this.filtros,
      pdvs: this.pdvs,
    });
    if (!filtros) return;
    this.filtros = filtros;
    this.pdv.set(filtros.pdv);
  }

  private async obtenerGastos(
    distribuidor: string,
    abortSignal: AbortSignal,
  ): Promise<ResumenGasto[] | undefined> {
    const rows = await this.liquidacion.get<ResumenGasto>(
      'getResumenGastos',
      'gastoExcepcional',
      distribuidor,
      { loading: 'Descargando gastos excepcionales...', abortSignal },
    );
    const newChoices = rows?.map(({ codigoPdv: id, nombrePdv: nombre }) => ({ id, nombre })) ?? [];
    this.pdvs = mergeChoices(this.pdvs, newChoices);
    return rows === null ? [] : rows;
  }
}
