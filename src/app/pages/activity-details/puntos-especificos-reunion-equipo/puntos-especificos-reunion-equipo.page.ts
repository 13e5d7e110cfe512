import { Component, inject, input } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type {
  RecordColumn,
  RecordForm,
} from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { PuntosEspecificos } from '../../../models/meeting';
import { PuntosEspecificosDataService } from '../../../services/data/puntos-especificos-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';

/** "Puntos reunión específicos": additional topics of a team meeting, with their evaluation. */
@Component({
  selector: 'page-puntos-especificos-reunion-equipo',
  template: `
    <app-visit-records
      *whenRead="['puntosEspecificos']"
      class="capitals"
      title="Puntos reunión específicos"
      noun="el punto"
      empty="Esta reunión no tiene puntos específicos."
      [visit]="eventSF()"
      [store]="store"
      [columns]="columns"
      [form]="form"
    />
  `,
  imports: [VisitRecordsComponent, WhenReadDirective],
})
export class PuntosEspecificosReunionEquipoPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(PuntosEspecificosDataService);
  protected readonly columns: RecordColumn<PuntosEspecificos>[] = [
    { field: 'Cuestion__c', title: 'Cuestión', width: '50%' },
    {
      field: 'Evaluacion__c',
      title: 'Evaluación',
      options: inject(PicklistsService).of(this.store.apiName, 'Evaluacion__c'),
    },
  ];
  protected readonly form: RecordForm<PuntosEspecificos> = {
    fields: this.columns,
    addLabel: 'Añadir punto',
    titles: ['Punto de reunión específico', 'Punto de reunión específico'],
    buttons: ['Añadir', 'Modificar'],
    question: '¿Seguro que quieres eliminar el punto especifico?',
    confirmLabel: 'Borrar',
  };
}
