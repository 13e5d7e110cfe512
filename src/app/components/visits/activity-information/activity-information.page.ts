import { Component, computed, inject, input, output } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { WhenReadDirective } from '../../basics/when-read.directive';
import { ActivityGeneralInfoComponent } from '../activity-general-info/activity-general-info.component';
import { ObjetivosResultadosComponent } from '../objetivos-resultados/objetivos-resultados.component';
import { VisitFieldsComponent } from '../visit-fields/visit-fields.component';
import { FeedbackFormComponent } from './feedback-form/feedback-form.component';
import { MeetingChoicesComponent } from './meeting-choices/meeting-choices.component';
import { OtherTopicsComponent } from './other-topics/other-topics.component';
import { OutletCardComponent } from './outlet-card/outlet-card.component';
import { textCards } from './text-cards';

type Block =
  'outlet' | 'objectives' | 'general' | 'office' | 'choices' | 'market' | 'topics' | 'feedback';

const { event: visits } = developerNames;
const outletVisit: Block[] = ['outlet', 'objectives'];

/**
 * Parts of the tab "Actividad" from top to bottom. The keys are the developer names of the visits' record
 * types. Visits of other types have only the part "general".
 */
const blocks: Record<string, Block[]> = {
  [visits.Velmo_rt_visitaPdv]: outletVisit,
  [visits.Velmo_rt_visitaPromotorBH]: outletVisit,
  [visits.Velmo_rt_visitaTelematica]: outletVisit,
  [visits.Velmo_rt_salidaDeAcompanamientoAMGCA]: ['objectives', 'general'],
  [visits.Velmo_rt_oficinaZOLK]: ['office', 'general'],
  [visits.Velmo_rt_despachoAMGCA]: ['general', 'topics'],
  [visits.Velmo_rt_salidaAcompanamientoDistribuidor]: ['general', 'market', 'feedback'],
};
/**
 * Parts of the tab "Actividad" if it is opened from the account's history. They differ from the usual parts
 * only for two types of visits.
 */
const pastBlocks: Record<string, Block[]> = {
  ...blocks,
  [visits.Velmo_rt_reunionComercialDistribuidor]: ['choices', 'general'],
  [visits.Velmo_rt_salidaAcompanamientoDistribuidor]: ['general'],
};

/** Tab "Actividad" with the data of a visit, and the texts that the user writes about the visit. */
@Component({
  selector: 'page-activity-information',
  templateUrl: 'activity-information.page.html',
  styles: ':host { display: grid; gap: 16px }',
  imports: [
    ActivityGeneralInfoComponent,
    FeedbackFormComponent,
    MeetingChoicesComponent,
    ObjetivosResultadosComponent,
    OtherTopicsComponent,
    OutletCardComponent,
    VisitFieldsComponent,
    WhenReadDirective,
  ],
})
export class ActivityInformationPage {
  /** Copy of the visit with the user's unsaved changes. */
  readonly eventSF = input.required<Event>();
  /** Whether the tab was opened from the account's history, which lists past visits. */
  readonly isPast = input(false);
  /** Texts and numbers of the visit that the user has changed. Emitted at every keystroke. */
  readonly changed = output<Partial<Event>>();
  /**
   * Emitted when the visit should be saved. Contains values that the user has just picked, such as new hours.
   */
  readonly saveWanted = output<Partial<Event>>();

  protected readonly textCards = textCards;
  private readonly recordTypes = inject(RecordTypeDataService);
  protected readonly blocks = computed(() => {
    const type = this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId);
    return (this.isPast() ? pastBlocks : blocks)[type] ?? ['general'];
  });
}
