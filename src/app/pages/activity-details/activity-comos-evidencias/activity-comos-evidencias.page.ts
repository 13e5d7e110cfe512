import { Component, inject, input } from '@angular/core';
import type { RecordColumn } from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { ComosEvidenciasWrite } from '../../../models/visit-outcome';
import { ComosEvidenciasDataService } from '../../../services/data/comos-evidencias-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';

/** "Cómos y Evidencias": questions about how often the accompanied colleague follows good practices. */
@Component({
  selector: 'page-activity-comos-evidencias',
  template: `
    <app-visit-records
      class="typed"
      title="Cómos y Evidencias"
      noun="las respuestas"
      empty="No hay preguntas para esta visita."
      proposalError="Todavía no se pueden contestar las preguntas."
      [visit]="eventSF()"
      [store]="store"
      [columns]="columns"
      [proposals]="proposals"
    />
  `,
  imports: [VisitRecordsComponent],
})
export class ActivityComosEvidenciasPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(ComosEvidenciasDataService);
  protected readonly columns: RecordColumn<ComosEvidenciasWrite>[] = [
    { field: 'Tipo__c', title: 'Tipo', width: '17%' },
    { field: 'Descripcion__c', title: 'Pregunta', width: '58%' },
    {
      field: 'Respuesta__c',
      title: 'Frecuencia',
      options: inject(PicklistsService).of(this.store.apiName, 'Respuesta__c'),
      isEditableInRow: true,
    },
  ];
  protected readonly proposals = this.store
    .getComosEvidenciasRead()
    .map(({ Tipo__c, Descripcion__c }) => ({ Tipo__c, Descripcion__c }));
}
