import { Component, computed, inject, input, type ResourceRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Implementacion } from '../../../models/trade-marketing';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import type { SolicitudHoreca } from '../../../services/trade/trade-answers';
import { getTotalSum, formatInvestment } from '../../../services/utils/numbers';
import { AmountCellComponent } from '../../basics/tables/amount-cell.component';
import { ListEndComponent } from '../../basics/tables/list-end.component';
import { RenderedRows } from '../../basics/tables/rendered-rows';
import { EmptyRowComponent } from '../../basics/tables/empty-row.component';
import { SortHeadComponent } from '../../basics/tables/sort-head/sort-head.component';
import { TableOrder } from '../../basics/tables/sort-head/table-order';
import { WhenReadDirective } from '../../basics/when-read.directive';
import { DueOrderComponent } from '../due-order.component';

/**
 * Two tables: one with requests for trade-marketing actions, such as a terrace, and one with installations.
 * If there are no requests, the first table shows the text between the component's tags.
 */
@Component({
  selector: 'app-resumen-planes',
  templateUrl: 'resumen-planes.component.html',
  styleUrl: 'resumen-planes.component.css',
  imports: [
    AmountCellComponent,
    DueOrderComponent,
    EmptyRowComponent,
    ListEndComponent,
    SortHeadComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class ResumenPlanesComponent {
  /** Resource that downloads the requests for trade-marketing actions. */
  readonly solicitudes = input.required<ResourceRef<SolicitudHoreca[] | undefined>>();
  /**
   * Installations and their sort order. The page around this component keeps this object, so that the order
   * is the same when the user leaves this view and returns to it.
   */
  readonly implementaciones = input.required<TableOrder<Implementacion>>();
  /** Whether there are installations. If the second table is empty, the filter in "SOLICITUDES" hides them. */
  readonly isFiltered = input(false);

  private readonly trade = inject(EntradaHorecaDataService);

  protected readonly ordenPlanes = new TableOrder(() => this.solicitudes().value() ?? [], 'anio');
  protected readonly suma = computed(() =>
    this.solicitudes().value()
      ? formatInvestment(getTotalSum(this.ordenPlanes.rows(), 'inversion'))
      : '–',
  );

  protected readonly renderedRows = new RenderedRows(() => this.implementaciones().rows(), {
    source: () => this.implementaciones().order(),
  });

  protected readonly formatInvestment = formatInvestment;

  protected seleccionarSolicitud({ idSolicitud }: SolicitudHoreca): void {
    void this.trade.consultaSolicitud({ ...this.trade.gestor, idSolicitud });
  }
}
