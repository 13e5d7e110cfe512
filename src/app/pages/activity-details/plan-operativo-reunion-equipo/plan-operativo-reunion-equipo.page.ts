import { Component, inject, input } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type {
  RecordColumn,
  RecordForm,
} from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { PlanMes } from '../../../models/meeting';
import { PlanMesDataService } from '../../../services/data/plan-mes-data.service';

/** "Plan operativo del mes": plans for the month that were agreed in a team meeting. */
@Component({
  selector: 'page-plan-operativo-reunion-equipo',
  template: `
    <app-visit-records
      *whenRead="['planMes']"
      class="capitals"
      title="Planes operativos del mes"
      noun="el plan"
      empty="Esta reunión no tiene planes."
      [visit]="eventSF()"
      [store]="store"
      [columns]="columns"
      [form]="form"
    />
  `,
  imports: [VisitRecordsComponent, WhenReadDirective],
})
export class PlanOperativoReunionEquipoPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(PlanMesDataService);
  protected readonly columns: RecordColumn<PlanMes>[] = [
    { field: 'Descripcion_del_plan__c', title: 'Planes' },
  ];
  protected readonly form: RecordForm<PlanMes> = {
    fields: [{ field: 'Descripcion_del_plan__c', title: 'Plan operativo' }],
    addLabel: 'Añadir plan',
    titles: ['Plan operativo', 'Plan operativo'],
    buttons: ['Añadir', 'Modificar'],
    question: '¿Seguro que quieres eliminar el plan?',
    confirmLabel: 'Borrar',
  };
}
