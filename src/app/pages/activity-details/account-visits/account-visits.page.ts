import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VisitListComponent } from '../../../components/visits/visit-list/visit-list.component';
import type { Event } from '../../../models/event';
import { ScreensService } from '../../../services/screen/screens.service';

/** "Histórico de visitas": all visits of the user to the point of sale of the current visit. */
@Component({
  selector: 'page-account-visits',
  template: `
    <header class="title-row">
      <h2>{{ 'accountVisits.tableHeader' | translate }}</h2>
    </header>
    <app-visit-list
      [accountId]="eventSF().Velmo_fld_cuenta__c"
      (notesWanted)="verNotas($event)"
      (visitWanted)="verVisita($event)"
    >
      No tiene actividades en este punto de venta. Planifique la primera en la agenda.
    </app-visit-list>
  `,
  host: { class: 'card block' },
  imports: [TranslatePipe, VisitListComponent],
})
export class AccountVisitsPage {
  readonly eventSF = input.required<Event>();

  private readonly screens = inject(ScreensService);

  protected verNotas(visit: Event): void {
    this.screens.openVisit(visit, { historico: true, tabInicial: 'notas' });
  }

  protected verVisita(visit: Event): void {
    this.screens.openVisit(visit, { historico: true });
  }
}
