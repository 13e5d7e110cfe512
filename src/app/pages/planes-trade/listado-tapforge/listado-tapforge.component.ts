import { Component, inject, signal } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { EmptyRowComponent } from '../../../components/basics/tables/empty-row.component';
import { SortHeadComponent } from '../../../components/basics/tables/sort-head/sort-head.component';
import { TableOrder } from '../../../components/basics/tables/sort-head/table-order';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import type { SolicitudHoreca } from '../../../services/trade/trade-answers';
import { periodos, solicitudesGestor } from '../solicitudes-gestor';

/**
 * List of the sales manager's requests to the trade-marketing service that are still in progress. A tap on a
 * request opens it on the service's website.
 */
@Component({
  selector: 'app-listado-tap-forge',
  templateUrl: 'listado-tapforge.component.html',
  styleUrl: 'listado-tapforge.component.css',
  host: { class: 'inner-pages' },
  imports: [AccountTabsComponent, EmptyRowComponent, SortHeadComponent],
})
export class ListadoTapforgeComponent {
  private readonly trade = inject(EntradaHorecaDataService);

  protected readonly periodos = periodos;
  protected readonly periodo = signal(0);
  protected readonly respuesta = solicitudesGestor(this.periodo, 'in progress');
  protected readonly orden = new TableOrder(() => this.respuesta.value() ?? [], 'categoria');

  protected abrirTapforge({ idSolicitud }: SolicitudHoreca): void {
    void this.trade.consultaSolicitud({ ...this.trade.gestor, idSolicitud });
  }
}
