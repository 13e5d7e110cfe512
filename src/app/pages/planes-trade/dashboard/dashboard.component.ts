import { Component, input, signal } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import type { TableOrder } from '../../../components/basics/tables/sort-head/table-order';
import { ResumenPlanesComponent } from '../../../components/trade/resumen-planes/resumen-planes.component';
import type { Implementacion } from '../../../models/trade-marketing';
import { periodos, solicitudesGestor } from '../solicitudes-gestor';

/** "RESUMEN PLANES TRADE": all requests of the manager, and the implementations. */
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
      <app-resumen-planes [solicitudes]="solicitudes" [implementaciones]="implementaciones()">
        {{
          periodo() ? 'No hay solicitudes de otros años.' : 'Todavía no hay solicitudes este año.'
        }}
      </app-resumen-planes>
    </section>
  `,
  styles: `
    /* Keeps the total, which stays in sight, off the lower edge of the screen. */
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

  protected readonly periodos = periodos;
  protected readonly periodo = signal(0);
  protected readonly solicitudes = solicitudesGestor(this.periodo, 'all');
}
