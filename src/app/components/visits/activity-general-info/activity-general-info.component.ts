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
import { TodayService } from '../../../services/screen/today.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { isFromOutlook } from '../../../services/utils/visit-types';
import { PreventaDataService } from '../../../services/visits/preventa-data.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { DayAndHoursComponent } from '../../basics/inputs/day-and-hours/day-and-hours.component';
import {
  areSameHours,
  validateHours,
  type VisitHours,
} from '../../basics/inputs/day-and-hours/visit-hours';
import { VisitFieldsComponent } from '../visit-fields/visit-fields.component';
import { infoFieldsOf } from './info-fields';
import { SelectPreventaModalComponent } from './select-preventa-modal/select-preventa-modal.component';
import { checklistOf } from './visit-checklist/checklists';
import { VisitChecklistComponent } from './visit-checklist/visit-checklist.component';

/**
 * Card "Información" with the type, state, day and hours of an activity, and further fields that depend on
 * the type.
 */
@Component({
  selector: 'app-activity-general-info',
  templateUrl: 'activity-general-info.component.html',
  styleUrl: 'activity-general-info.component.css',
  host: { class: 'card fields' },
  imports: [DayAndHoursComponent, IonButton, VisitChecklistComponent, VisitFieldsComponent],
})
export class ActivityGeneralInfoComponent implements OnDestroy {
  readonly eventSF = input.required<Event>();
  /** Texts and numbers of the visit that the user has changed. Emitted at every keystroke. */
  readonly onChangedEmit = output<Partial<Event>>();
  /**
   * Emitted when the visit should be saved. Contains values that the user has just picked, such as new hours.
   */
  readonly onSaveEmit = output<Partial<Event>>();

  private readonly dates = inject(DateUtilsService);
  private readonly edits = inject(VisitEditsService);
  private readonly notifications = inject(NotificationsService);
  private readonly preventas = inject(PreventaDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly today = inject(TodayService);

  private readonly activityType = computed(() =>
    this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId),
  );
  protected readonly fields = computed(() => infoFieldsOf(this.activityType()));
  protected readonly checklist = computed(() =>
    checklistOf(this.recordTypes.getRecordTypeById(this.eventSF().RecordTypeId)),
  );
  /**
   * Start and end of the visit. The object is replaced only if the hours change. If every change to the visit
   * replaced it, invalid hours would be reset before the user can correct them.
   */
  protected readonly hours = computed<VisitHours>(
    () => {
      const { StartDateTime, EndDateTime } = this.eventSF();
      return { StartDateTime, EndDateTime };
    },
    { equal: areSameHours },
  );
  /** First day to which the user can move the visit. */
  protected readonly earliestDay = computed(() =>
    this.dates.formatDateStringToSendToSF(this.today.day()),
  );
  /**
   * Whether the day and hours are read-only, because the visit can't be edited, began before today, or comes
   * from Outlook. Invalid input stays editable on the next day, so that the user can correct it.
   */
  protected readonly areHoursReadOnly = computed(
    () =>
      !this.edits.isEditable(this.eventSF()) ||
      isFromOutlook(this.activityType()) ||
      (this.dates.isPassedDate(this.today.day(), this.eventSF().StartDateTime) &&
        !this.edits.inputErrors.has(this.eventSF().Id)),
  );

  /** Whether the activity is a day on which the user accompanies one of the distributor's representatives. */
  protected readonly hasPreventa = computed(
    () => this.activityType() === developerNames.event.Velmo_rt_salidaAcompanamientoDistribuidor,
  );
  /**
   * ID of the distributor whose representatives are fetched. The visit object is replaced at every keystroke,
   * but its distributor's ID stays the same. Using only the ID avoids repeated requests.
   */
  private readonly distributorId = computed(() =>
    this.hasPreventa() ? this.eventSF().Velmo_fld_cuenta__c : undefined,
  );
  /** Representatives of the visit's distributor. Undefined if they could not be downloaded. */
  private readonly preventasDisPrev = resource({
    params: () => this.distributorId(),
    loader: ({ params }) => this.preventas.getPreventasByDistribuidor(params),
  });

  ngOnDestroy(): void {
    this.edits.inputErrors.forget(this.eventSF().Id);
  }

  /**
   * Saves the new hours of the visit if they are valid. Otherwise, stores an error message, which prevents
   * the user from closing the visit.
   */
  protected move(hours: VisitHours): void {
    const { inputErrors } = this.edits;
    const { Id } = this.eventSF();
    const error = validateHours(hours, this.dates);
    inputErrors.forget(Id);
    if (!error) this.onSaveEmit.emit(hours);
    else
      inputErrors.update(Id, {
        message:
          error === 'weekend'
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
