import { Component, inject, input } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type {
  RecordColumn,
  RecordForm,
} from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { EventResult } from '../../../models/visit-outcome';
import { EventResultDataService } from '../../../services/data/event-result-data.service';

const columns: RecordColumn<EventResult>[] = [
  { field: 'Desviacion__c', title: 'Desviación' },
  { field: 'Causa__c', title: 'Causa' },
  { field: 'Accion_de_mejora__c', title: 'Acción de mejora' },
];

/** "Resultado": deviations from the plan of a visit, their causes, and measures for improvement. */
@Component({
  selector: 'page-activity-result',
  template: `
    <app-visit-records
      *whenRead="['resultadosVisita']"
      title="Resultados"
      noun="el resultado"
      empty="Esta visita no tiene resultados."
      [visit]="eventSF()"
      [store]="store"
      [columns]="columns"
      [form]="form"
    />
  `,
  imports: [VisitRecordsComponent, WhenReadDirective],
})
export class ActivityResultPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(EventResultDataService);
  protected readonly columns = columns;
  protected readonly form: RecordForm<EventResult> = {
    fields: columns.toReversed(),
    addLabel: 'Añadir resultado',
    titles: ['Añadir resultado', 'Editar resultado'],
    buttons: ['Añadir', 'Modificar'],
    question: '¿Seguro que quieres eliminar el resultado?',
    confirmLabel: 'Borrar',
  };
}
