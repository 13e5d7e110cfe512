import {
  Component,
  computed,
  inject,
  input,
  output,
  resource,
  type OnDestroy,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { isVisitEditable } from '../../../services/utils/visit-types';
import { PreventaDataService } from '../../../services/visits/preventa-data.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { DayAndHoursComponent } from '../../basics/inputs/day-and-hours/day-and-hours.component';
import {
  areSameHours,
  obstacleOf,
  type VisitHours,
} from '../../basics/inputs/day-and-hours/visit-hours';
import { VisitFieldsComponent } from '../visit-fields/visit-fields.component';
import { infoFieldsOf } from './info-fields';
import { SelectPreventaModalComponent } from './select-preventa-modal/select-preventa-modal.component';
import { checklistOf } from './visit-checklist/checklists';
import { VisitChecklistComponent } from './visit-checklist/visit-checklist.component';

/** "Información": what an activity is, when it takes place, and the fields of its kind. */
@Component({
  selector: 'app-activity-general-info',
  templateUrl: 'activity-general-info.component.html',
  styleUrl: 'activity-general-info.component.css',
  host: { class: 'card fields' },
  imports: [DayAndHoursComponent, IonButton, VisitChecklistComponent, VisitFieldsComponent],
})
export class ActivityGeneralInfoComponent implements OnDestroy {
  readonly eventSF = input.required<Event>();
  /** Texts while they are being typed. */
  readonly onChangedEmit = output<Partial<Event>>();
  /** The visit is to be saved, with what was picked just now. */
  readonly onSaveEmit = output<Partial<Event>>();

  private readonly dates = inject(DateUtilsService);
  private readonly edits = inject(VisitEditsService);
  private readonly notifications = inject(NotificationsService);
  private readonly preventas = inject(PreventaDataService);
  private readonly recordTypes = inject(RecordTypeDataService);

  private readonly activityType = computed(() =>
    this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId),
  );
  protected readonly fields = computed(() => infoFieldsOf(this.activityType()));
  protected readonly checklist = computed(() =>
    checklistOf(this.recordTypes.getRecordTypeById(this.eventSF().RecordTypeId)),
  );
  /** The same while other fields change: a choice that was not taken stays on show with what is wrong with it. */
  protected readonly hours = computed<VisitHours>(
    () => {
      const { StartDateTime, EndDateTime } = this.eventSF();
      return { StartDateTime, EndDateTime };
    },
    { equal: areSameHours },
  );
  protected readonly today = this.dates.formatDateStringToSendToSF();
  /** What began before today, or is kept in another calendar, stays where it is. */
  protected readonly isFixed = computed(
    () =>
      !this.edits.isEditable(this.eventSF()) ||
      isVisitEditable(this.activityType()) ||
      this.dates.isPassedDate(this.today, this.eventSF().StartDateTime),
  );

  /** The manager goes out with one of the distributor's own salesmen. */
  protected readonly hasPreventa = computed(
    () => this.activityType() === developerNames.event.Velmo_rt_salidaAcompanamientoDistribuidor,
  );
  /** The visit itself is another copy whenever something is typed. */
  private readonly distributor = computed(() =>
    this.hasPreventa() ? this.eventSF().Velmo_fld_cuenta__c : undefined,
  );
  /** Those of the visit's distributor; nothing where the org could not be asked. */
  private readonly preventasDisPrev = resource({
    params: () => this.distributor(),
    loader: ({ params }) => this.preventas.getPreventasByDistribuidor(params),
  });

  ngOnDestroy(): void {
    this.edits.mistakes.forget(this.eventSF().Id);
  }

  /** The fields themselves say what is wrong with the hours. */
  protected move(hours: VisitHours): void {
    const { mistakes } = this.edits;
    const { Id } = this.eventSF();
    const obstacle = obstacleOf(hours, this.dates);
    mistakes.forget(Id);
    if (!obstacle) this.onSaveEmit.emit(hours);
    else
      mistakes.note(Id, {
        message:
          obstacle === 'weekend'
            ? 'Fecha fuera de horario comercial'
            : 'Hora de fin anterior a hora de inicio',
      });
  }

  protected getNamePreventa(id: string): string {
    return this.preventasDisPrev.value()?.find(({ Id }) => Id === id)?.Name ?? '';
  }

  protected async modalPreventa(): Promise<void> {
    if (!this.preventasDisPrev.value()?.length) this.preventasDisPrev.reload();
    const id = await this.notifications.openModal(SelectPreventaModalComponent, {
      options: this.preventasDisPrev,
    });
    if (id) this.setPreventa(id);
  }

  private setPreventa(id: string): void {
    this.onSaveEmit.emit({ Velmo_fld_preventa__c: id });
  }
}
