import { Component, inject, input } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type {
  RecordField,
  RecordForm,
} from '../../../components/visits/visit-records/record-columns';
import { VisitRecordsComponent } from '../../../components/visits/visit-records/visit-records.component';
import type { Event } from '../../../models/event';
import type { ValoracionVisita } from '../../../models/visit-outcome';
import { ActivityValoracionDataService } from '../../../services/data/activity-valoracion-data.service';
import { lookup } from '../../../services/data/lookup';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';

interface PointKind {
  /**
   * Developer name of the record type, such as "Puntos_fuertes" for strengths. The points of each record type
   * have their own list on the page.
   */
  type: string;
  title: string;
  addLabel: string;
  point: RecordField<ValoracionVisita>;
}

const kinds: PointKind[] = [
  {
    type: 'Puntos_fuertes',
    title: 'Puntos fuertes de la visita',
    addLabel: 'Añadir punto fuerte',
    point: { field: 'Punto_fuerte_pasos_de_la_visita__c', title: 'Punto fuerte' },
  },
  {
    type: 'Puntos_a_trabajar',
    title: 'Puntos a trabajar de la visita',
    addLabel: 'Añadir punto a trabajar',
    point: { field: 'Punto_a_trabajar_pasos_de_la_visita__c', title: 'Punto a trabajar' },
  },
];

/** "Valoración": strengths of a colleague during an accompanied visit, and points to work on. */
@Component({
  selector: 'page-activity-valoracion',
  templateUrl: 'activity-valoracion.page.html',
  styles: ':host { display: grid; gap: 16px }',
  imports: [VisitRecordsComponent, WhenReadDirective],
})
export class ActivityValoracionPage {
  readonly eventSF = input.required<Event>();

  protected readonly store = inject(ActivityValoracionDataService);
  private readonly recordTypes = inject(RecordTypeDataService);

  protected readonly lists = lookup(() =>
    kinds.map(({ type, title, addLabel, point }) => ({
      title,
      // The column needs no title: it is the only one of its table, and the table already has a title.
      columns: [{ field: point.field }],
      kind: {
        RecordTypeId:
          this.recordTypes.getRecordTypeByDeveloperName(type, this.store.apiName)?.Id ?? '',
      },
      form: formOf(addLabel, point),
    })),
  );
}

const formOf = (
  addLabel: string,
  point: RecordField<ValoracionVisita>,
): RecordForm<ValoracionVisita> => ({
  fields: [point],
  addLabel,
  titles: ['Punto', 'Punto'],
  buttons: ['Crear punto', 'Editar punto'],
  question: '¿Estás seguro que quieres eliminar el punto?',
  confirmLabel: 'Aceptar',
});
