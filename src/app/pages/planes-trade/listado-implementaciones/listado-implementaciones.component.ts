import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ListEndComponent } from '../../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../../components/basics/tables/rendered-rows';
import { SortHeadComponent } from '../../../components/basics/tables/sort-head/sort-head.component';
import { TableOrder } from '../../../components/basics/tables/sort-head/table-order';
import { DueOrderComponent } from '../../../components/trade/due-order.component';
import type { Implementacion } from '../../../models/trade-marketing';
import { ScreensService } from '../../../services/screen/screens.service';
import { sortRows, type Order } from '../../../services/utils/sort-rows';
import type { ImplementationFilter } from '../filtro-implementaciones/implementation-filter';

interface Column {
  /** Last part of the translation key for the title of the column, such as "nombrepdv". */
  name: string;
  field: keyof Implementacion;
  /** Field by which the column is sorted, if it isn't the field that the column shows. */
  sortBy?: keyof Implementacion;
}

/**
 * List of installations: promotional material, such as refrigerators, that was requested for points of sale.
 * A tap on a row opens the installation. If there are no installations, the list shows the text between the
 * component's tags.
 */
@Component({
  selector: 'app-listado-implementaciones',
  templateUrl: 'listado-implementaciones.component.html',
  styleUrl: 'listado-implementaciones.component.css',
  host: { class: 'card table figures ion-content-scroll-host' },
  imports: [DueOrderComponent, ListEndComponent, SortHeadComponent, TranslatePipe],
})
export class ListadoImplementacionesComponent {
  /** Installations that match the filter. */
  readonly implementacionesTabla = input.required<Implementacion[]>();
  readonly filtro = input.required<ImplementationFilter>();

  protected readonly screens = inject(ScreensService);

  protected readonly columns: Column[] = [
    { name: 'fichapromocional', field: 'Nombre_ficha_promocional' },
    { name: 'nombrepdv', field: 'Nombre_pdv' },
    { name: 'codigopdv', field: 'Codigo_pdv' },
    { name: 'fechacreacion', field: 'Fecha_creacion', sortBy: 'Velmo_fld_fechaDeCreacion__c' },
    { name: 'estadoentrega', field: 'Velmo_fld_estadoEntrega__c' },
    { name: 'codigoods', field: 'Velmo_fld_codigoODSFrostel__c' },
    { name: 'estado', field: 'Estado' },
  ];

  protected readonly orden = new TableOrder(
    this.implementacionesTabla,
    'Nombre_ficha_promocional',
    { sorted: sortInstallations, id: 'Id' },
  );
  protected readonly renderedRows = new RenderedRows(this.orden.rows, {
    source: () => {
      // The filter has no effect until the user has entered a text or both days.
      const { text, desde, hasta } = this.filtro();
      return [text, desde && hasta && [desde, hasta], this.orden.order()];
    },
  });
}

/** Sorts installations. Those without a date come first, in ascending as well as in descending order. */
function sortInstallations(rows: readonly Implementacion[], order: Order<keyof Implementacion>) {
  const sorted = sortRows(rows, order);
  return order.by === 'Velmo_fld_fechaDeCreacion__c'
    ? [...sorted.filter((row) => !row[order.by]), ...sorted.filter((row) => row[order.by])]
    : sorted;
}
