import { Component, inject, input, signal } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import type { TableOrder } from '../../../components/basics/tables/sort-head/table-order';
import { ResumenPlanesComponent } from '../../../components/trade/resumen-planes/resumen-planes.component';
import type { Implementacion } from '../../../models/trade-marketing';
import { ImplementationRowsService } from '../../../services/trade/implementation-rows.service';
import { periodos, solicitudesGestor } from '../solicitudes-gestor';

/**
 * View "RESUMEN PLANES TRADE": all requests that the sales manager has sent to the trade-marketing service,
 * and the installations of promotional material that match the filter in "SOLICITUDES".
 */
@Component({
  selector: 'app-dashboard',
  template: `
    <app-account-tabs
      class="pills quiet"
      [tabs]="periodos"
      [tabSelected]="periodo()"
      (tabEmit)="periodo.set($event)"
    />
    <section class="ion-content-scroll-host">
      <app-resumen-planes
        [solicitudes]="solicitudes"
        [implementaciones]="implementaciones()"
        [isFiltered]="!!allImplementations().length"
      >
        {{
          periodo() ? 'No hay solicitudes de otros años.' : 'Todavía no hay solicitudes este año.'
        }}
      </app-resumen-planes>
    </section>
  `,
  styles: `
    /* The margin separates the table, which always shows its total at the bottom, from the screen's edge. */
    section {
      margin-bottom: 20px;
      border-radius: var(--radius);
    }
  `,
  host: { class: 'inner-pages' },
  imports: [AccountTabsComponent, ResumenPlanesComponent],
})
export class DashboardComponent {
  readonly implementaciones = input.required<TableOrder<Implementacion>>();

  protected readonly allImplementations = inject(ImplementationRowsService).all;
  protected readonly periodos = periodos;
  protected readonly periodo = signal(0);
  protected readonly solicitudes = solicitudesGestor(this.periodo, 'all');
}
