import { Component, computed, inject, input, output } from '@angular/core';
import { ActivityGeneralInfoComponent } from '../../../components/activity-general-info/activity-general-info.component';
import { ObjetivosResultadosComponent } from '../../../components/objetivos-resultados/objetivos-resultados.component';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { ActivityTextsComponent } from './activity-texts/activity-texts.component';
import { OutletCardComponent } from './outlet-card/outlet-card.component';

const visits = developerNames.event;

/** "Actividad": what is known of the visit, and what the user writes about it. */
@Component({
  selector: 'page-activity-information',
  template: `
    @switch (activityType()) {
      @case (visits.Velmo_rt_visitaPdv)
      @case (visits.Velmo_rt_visitaPromotorBH)
      @case (visits.Velmo_rt_visitaTelematica) {
        <app-outlet-card [eventSF]="eventSF()" />
        <app-objetivos-resultados [eventSF]="eventSF()" />
      }
      @default {
        @if (activityType() === visits.Velmo_rt_salidaDeAcompanamientoAMGCA) {
          <app-objetivos-resultados [eventSF]="eventSF()" />
        }
        <app-activity-general-info
          [eventSF]="eventSF()"
          (onChangedEmit)="onChangedEmit.emit($event)"
          (onSaveEmit)="onSaveEmit.emit($event)"
        />
        <app-activity-texts
          [eventSF]="eventSF()"
          (onChangedEmit)="onChangedEmit.emit($event)"
          (onSaveEmit)="onSaveEmit.emit($event)"
        />
      }
    }
  `,
  styles: ':host { display: grid; gap: 16px }',
  imports: [
    ActivityGeneralInfoComponent,
    ActivityTextsComponent,
    ObjetivosResultadosComponent,
    OutletCardComponent,
  ],
})
export class ActivityInformationPage {
  /** The visit as the page holds it. */
  readonly eventSF = input.required<Event>();
  /** Texts while they are being typed. */
  readonly onChangedEmit = output<Partial<Event>>();
  /** The visit is to be saved, with what was picked just now. */
  readonly onSaveEmit = output<Partial<Event>>();

  protected readonly visits = visits;
  private readonly recordTypes = inject(RecordTypeDataService);
  protected readonly activityType = computed(() =>
    this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId),
  );
}
