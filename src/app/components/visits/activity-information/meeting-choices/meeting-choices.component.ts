import { Component, computed, inject, input, output } from '@angular/core';
import type { Event } from '../../../../models/event';
import { EventDataService } from '../../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { labelsOrValues } from '../../../../services/utils/picklists';
import { isPlanned } from '../../../../services/utils/visit-types';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { SelectMultipleInputComponent } from '../../../basics/inputs/select-multiple-input.component';
import { TextareaInputComponent } from '../../../basics/inputs/textarea-input.component';
import { DownloadErrorComponent } from '../../../basics/when-read.directive';
import { UnsavedComponent } from '../../visit-fields/unsaved.component';

type Choice = 'Velmo_fld_objetivos__c' | 'Velmo_fld_resultados__c';
type TypeField = 'Velmo_fld_tipoDeVisita__c' | 'Velmo_fld_tipoDeVisita2__c';

/** Card for choosing the objectives and results of a meeting from the org's picklists. */
@Component({
  selector: 'app-meeting-choices',
  template: `
    <h2>Objetivos y resultados</h2>
    @if (!fields[0].values().length) {
      <app-unread [stores]="['picklists']" />
    }
    @for (field of fields; track field.name) {
      @if (isPlanned()) {
        <div [unsaved]="edits.isRejected(eventSF().Id, field.name)">
          <app-select-multiple-input
            [title]="field.title"
            [field]="field.name"
            [values]="field.values()"
            [data]="eventSF()[field.name]"
            (dataChange)="choose(field.name, $event)"
          />
        </div>
      } @else {
        <app-textarea-input
          class="calm"
          [title]="field.title"
          [data]="labels(eventSF()[field.name], field.values()) || '–'"
          [disabled]="true"
        />
      }
    }
  `,
  styles: `
    :host {
      grid-template-columns: repeat(2, minmax(0, 1fr));
      column-gap: 16px;
    }

    h2,
    app-unread {
      grid-column: 1 / -1;
    }
  `,
  host: { class: 'card fields' },
  imports: [
    SelectMultipleInputComponent,
    TextareaInputComponent,
    UnsavedComponent,
    DownloadErrorComponent,
  ],
})
export class MeetingChoicesComponent {
  readonly eventSF = input.required<Event>();
  readonly changed = output<Partial<Event>>();

  protected readonly edits = inject(VisitEditsService);
  private readonly events = inject(EventDataService);
  private readonly picklists = inject(PicklistsService);
  private readonly recordTypes = inject(RecordTypeDataService);

  protected readonly labels = labelsOrValues;
  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  protected readonly fields = [
    this.field('Objetivos', 'Velmo_fld_objetivos__c', 'Velmo_fld_tipoDeVisita__c'),
    this.field('Resultados', 'Velmo_fld_resultados__c', 'Velmo_fld_tipoDeVisita2__c'),
  ];

  protected choose(name: Choice, values: string): void {
    this.changed.emit({ [name]: values });
  }

  private field(title: string, name: Choice, typeField: TypeField) {
    const values = this.picklists.of(this.events.apiName, name, () => {
      const visit = this.eventSF();
      // Meetings that the user has planned from a suggestion in the agenda have an empty type field. Use
      // their record type instead.
      return visit[typeField] || this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    });
    return { title, name, values };
  }
}
