/*
 * Collects the day, hours and texts of an activity, checks them, and hands the finished record to
 * the parent through one of two outputs. The type of the activity determines its kind, which in
 * turn decides the initial hours, whether another party is needed, and which fields receive that
 * party's ID. The checks on type, hours and party run before anything is written, and the search
 * for duplicates runs on the filled record. The record is always the parent's `draft` object
 * itself, changed in place, so repeated attempts work on the same object.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { activityKindOf } from '../../../../constants/activity-kinds';
import { EstadoVisita } from '../../../../constants/codes';
import type { Account } from '../../../../models/account';
import type { Event } from '../../../../models/event';
import type { RecordType, User } from '../../../../models/organisation';
import { EventDataService } from '../../../../services/data/event-data.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService, type DateValue } from '../../../../services/utils/date-utils.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { DayAndHoursComponent } from '../../../basics/inputs/day-and-hours/day-and-hours.component';
import { hoursFrom, validateHours } from '../../../basics/inputs/day-and-hours/visit-hours';
import { GenericInputComponent } from '../../../basics/inputs/generic-input/generic-input.component';
import { TextareaInputComponent } from '../../../basics/inputs/textarea-input.component';

/**
 * Wizard step for the day, hours and texts of an activity. Emits the new activity, which the parent component
 * saves.
 */
@Component({
  selector: 'page-select-data',
  templateUrl: 'select-data.page.html',
  styleUrls: ['../../../basics/dialog/step.css', 'select-data.page.css'],
  imports: [
    DayAndHoursComponent,
    DialogComponent,
    GenericInputComponent,
    IonButton,
    TextareaInputComponent,
    TranslatePipe,
  ],
})
export class SelectDataPage {
  readonly visitType = input<RecordType>();
  readonly account = input<Account>();
  readonly user = input<User>();
  readonly date = input<DateValue>();
  readonly isAlerta = input(false);
  /**
   * Whether the wizard starts with the step for the day, hours and texts. The type of activity and the
   * account can't be changed then.
   */
  readonly isFirst = input(false);
  /** Record of the new visit. This step of the wizard fills in the day, hours and texts. */
  readonly draft = input.required<Event>();
  /**
   * New visit, emitted once all checks have passed. It is the `draft` object and not a copy.
   */
  readonly visitDrafted = output<Event>();
  /** New visit, emitted if the user wants to choose its objectives before it is saved. */
  readonly objectivesWanted = output<Event>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly events = inject(EventDataService);
  private readonly users = inject(UserDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly translate = inject(TranslateService);

  protected readonly kind = computed(() => activityKindOf(this.visitType()?.DeveloperName));
  /**
   * Account or sales manager that the activity is with. It has no value if this kind of activity
   * has no party, or if the party hasn't been chosen yet; `createActivity` uses `kind().party` to
   * tell these cases apart.
   */
  protected readonly party = computed(() => {
    const list = this.kind().party?.list;
    return list && (list === 'User' ? this.user() : this.account());
  });

  /**
   * Can be overwritten, but a new `date` or `kind` calculates the hours again and discards what
   * was set before.
   */
  protected readonly hours = linkedSignal(() =>
    hoursFrom(this.date(), this.kind().minutes, this.dates),
  );
  /**
   * Entries are copied after the default fields in `fillVisit`, so an entry for `Subject` would
   * replace the name of the type.
   */
  protected readonly texts: Partial<Event> = {};
  protected hasTriedToSave = false;

  protected createActivity(isObjetivo: boolean): void {
    this.hasTriedToSave = true;
    const type = this.visitType();
    const { StartDateTime, EndDateTime } = this.hours();
    // Only the first problem is reported. Missing hours come first, because the later checks need
    // both times.
    const error = validateHours(this.hours(), this.dates);
    if (!type || error === 'missing')
      return this.showError('Para crear la actividad es necesario introducir la fecha y la hora');
    if (error === 'weekend') return this.showError('Fecha fuera de horario comercial');
    if (this.kind().party && !this.party())
      return this.showError('No se encuentra la cuenta. Vuelva atrás y elíjala de nuevo.');
    // A visit whose start equals its end is refused with the same alert as one that ends before it
    // starts.
    if (error === 'order' || StartDateTime === EndDateTime) return this.showWrongOrder();

    // The draft is filled even if the activity then turns out to be a duplicate. The next attempt
    // resets it.
    const visit = this.fillVisit(type);
    if (this.events.isEventDuplicated(visit.RecordTypeId, visit.StartDateTime, visit.EndDateTime))
      return this.showError('Ya existe una actividad del mismo tipo para este horario');
    (isObjetivo ? this.objectivesWanted : this.visitDrafted).emit(visit);
  }

  private fillVisit(type: RecordType): Event {
    const { party, hasResultsByType } = this.kind();
    const fields: Partial<Event> = {
      RecordTypeId: type.Id!,
      Subject: type.Name!,
      ...this.hours(),
      Velmo_fld_estado__c: EstadoVisita.PLANIFICADA,
      OwnerId: this.users.userId,
      ...this.texts,
    };
    // The party can't be missing here, because `createActivity` has already stopped in that case.
    // Without a party in the kind, the loop does nothing.
    for (const field of party?.fields ?? []) fields[field] = this.party()!.Id;
    if (hasResultsByType)
      fields.Velmo_fld_tipoDeVisita__c = fields.Velmo_fld_tipoDeVisita2__c = type.DeveloperName!;
    // Reset the record of the new visit first. It can contain texts that the user has typed for another type
    // of activity.
    const { Id, Velmo_fld_idVelmo__c } = this.draft();
    // Later arguments win: the empty record clears old values, the two saved identifiers replace
    // those of the empty record, and the new fields come last.
    return Object.assign(
      this.draft(),
      this.events.createEventObject(),
      { Id, Velmo_fld_idVelmo__c },
      fields,
    );
  }

  private showWrongOrder(): void {
    void this.notifications.showAlert(
      this.translate.instant('addActivity.selectActivity.title'),
      this.translate.instant('addActivity.selectData.errorMessage'),
    );
  }

  private showError(message: string): void {
    void this.notifications.showToast(message);
  }
}
