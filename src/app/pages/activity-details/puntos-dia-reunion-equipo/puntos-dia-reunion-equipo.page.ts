import { Component, inject, input } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type { RecordColumn } from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { PuntosDia } from '../../../models/meeting';
import { DetallePuntosDiaService } from '../../../services/data/detalle-puntos-dia.service';
import { lookup } from '../../../services/data/lookup';
import { PuntosDiaDataService } from '../../../services/data/puntos-dia-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';

/** "Puntos del día propuestos": standard topics of every team meeting, with their evaluation. */
@Component({
  selector: 'page-puntos-dia-reunion-equipo',
  template: `
    <app-visit-records
      *whenRead="['puntosDia', 'detallePuntosDia']"
      class="capitals"
      title="Puntos del día"
      noun="los puntos del día"
      empty="No hay puntos propuestos."
      proposalError="Todavía no se pueden evaluar los puntos del día."
      [visit]="eventSF()"
      [store]="store"
      [columns]="columns"
      [proposals]="proposals()"
    />
  `,
  imports: [VisitRecordsComponent, WhenReadDirective],
})
export class PuntosDiaReunionEquipoPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(PuntosDiaDataService);
  private readonly catalogue = inject(DetallePuntosDiaService);

  protected readonly columns: RecordColumn<PuntosDia>[] = [
    { field: 'Punto_del_dia__c', title: 'Punto del día', width: '66%' },
    {
      field: 'Evaluacion__c',
      title: 'Evaluación',
      options: inject(PicklistsService).of(this.store.apiName, 'Evaluacion__c'),
      isEditableInRow: true,
    },
  ];
  /**
   * Topics from the org's catalogue. Some have an evaluation there, which doesn't belong to the current
   * meeting and is left out.
   */
  protected readonly proposals = lookup(() =>
    this.catalogue.getDetallePuntosDia().map(({ Punto_del_dia__c }) => ({ Punto_del_dia__c })),
  );
}
