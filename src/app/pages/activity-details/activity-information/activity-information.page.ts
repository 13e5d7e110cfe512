import { Component, computed, inject, input, output } from '@angular/core';
import { ActivityGeneralInfoComponent } from '../../../components/activity-general-info/activity-general-info.component';
import { ObjetivosResultadosComponent } from '../../../components/objetivos-resultados/objetivos-resultados.component';
import { VisitFieldsComponent } from '../../../components/visit-fields/visit-fields.component';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { FeedbackFormComponent } from './feedback-form/feedback-form.component';
import { OtherTopicsComponent } from './other-topics/other-topics.component';
import { OutletCardComponent } from './outlet-card/outlet-card.component';
import { textCards } from './text-cards';

type Block = 'outlet' | 'objectives' | 'general' | 'office' | 'market' | 'topics' | 'feedback';

const { event: visits } = developerNames;
const outletVisit: Block[] = ['outlet', 'objectives'];

/** From top to bottom, by the developer name of the record type. The others have the general block alone. */
const blocks: Record<string, Block[]> = {
  [visits.Velmo_rt_visitaPdv]: outletVisit,
  [visits.Velmo_rt_visitaPromotorBH]: outletVisit,
  [visits.Velmo_rt_visitaTelematica]: outletVisit,
  [visits.Velmo_rt_salidaDeAcompanamientoAMGCA]: ['objectives', 'general'],
  [visits.Velmo_rt_oficinaZOLK]: ['office', 'general'],
  [visits.Velmo_rt_despachoAMGCA]: ['general', 'topics'],
  [visits.Velmo_rt_salidaAcompanamientoDistribuidor]: ['general', 'market', 'feedback'],
};

/** "Actividad": what is known of the visit, and what the user writes about it. */
@Component({
  selector: 'page-activity-information',
  templateUrl: 'activity-information.page.html',
  styles: ':host { display: grid; gap: 16px }',
  imports: [
    ActivityGeneralInfoComponent,
    FeedbackFormComponent,
    ObjetivosResultadosComponent,
    OtherTopicsComponent,
    OutletCardComponent,
    VisitFieldsComponent,
  ],
})
export class ActivityInformationPage {
  /** The visit as the page holds it. */
  readonly eventSF = input.required<Event>();
  /** Texts while they are being typed. */
  readonly onChangedEmit = output<Partial<Event>>();
  /** The visit is to be saved, with what was picked just now. */
  readonly onSaveEmit = output<Partial<Event>>();

  protected readonly textCards = textCards;
  private readonly recordTypes = inject(RecordTypeDataService);
  protected readonly blocks = computed(
    () =>
      blocks[this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId)] ?? [
        'general',
      ],
  );
}
