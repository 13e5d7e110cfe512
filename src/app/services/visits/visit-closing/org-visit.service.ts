import { inject, Injectable } from '@angular/core';
import { developerNames, EstadoVisita } from '../../../constants/codes';
import { Event } from '../../../models/event';
import { EventDataService } from '../../data/event-data.service';
import { isAlive } from '../../data/record-store';
import { RecordTypeDataService } from '../../data/record-type-data.service';
import { UserDataService } from '../../data/user-data.service';
import { HttpService } from '../../org/http.service';
import { RecordUpdateService } from '../../saving/record-update.service';
import { SavingService, type Task } from '../../saving/saving.service';
import { NotificationsService } from '../../screen/notifications.service';
import { Stores } from '../../screen/stores';
import { DateUtilsService } from '../../utils/date-utils.service';
import { soqlText } from '../../utils/soql-text';
import { isLocalId } from '../../utils/local-id';
import { withTimeout } from '../../utils/with-timeout';

const { Velmo_rt_visitaPromotorBH, Velmo_rt_visitaTelematica } = developerNames.event;

type PlannedVisit = Pick<
  Event,
  'Id' | 'OwnerId' | 'RecordTypeId' | 'StartDateTime' | 'Velmo_fld_idVelmo__c'
>;

/**
 * Asks the org whether visits were planned, closed or deleted since the sign-in, by a colleague or by the
 * user on another tablet.
 */
@Injectable({ providedIn: 'root' })
export class OrgVisitService {
  private readonly dates = inject(DateUtilsService);
  private readonly events = inject(EventDataService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly stores = inject(Stores);
  private readonly updates = inject(RecordUpdateService);
  private readonly users = inject(UserDataService);
  /** Requests in progress, by the ID of the visit, so that simultaneous saves ask the org only once. */
  private readonly runningRequests = new Map<string, Promise<Event | undefined>>();
  /** Visits that a colleague has finished or annulled while they were open on the tablet. */
  private readonly endedElsewhere = new WeakSet<Event>();

  /**
   * Whether a colleague has finished, annulled or deleted a visit that is still open on the tablet. Call this
   * before you save anything that belongs to a visit, because the org would accept it nevertheless. If the
   * visit has ended, the tablet gets its current state from the org, unsaved input about it is discarded, and
   * the user is told. Returns false if the org does not respond within 5 seconds.
   *
   * Also returns false for visits that were closed before the sign-in, or by the user. Their pages only offer
   * what is still allowed.
   */
  async hasEndedElsewhere(id: string): Promise<boolean> {
    const stored = this.events.getEventById(id);
    if (stored && this.endedElsewhere.has(stored)) {
      // A panel or dialog that was open when the visit ended can still send something.
      this.showEnd(stored);
      return true;
    }
    if (stored && isAlive(stored) && !isOpen(stored)) return false;
    const isStillOpen = await this.fetchOpen(id).catch((error: unknown) => {
      console.error(error);
      return true;
    });
    return !isStillOpen;
  }

  /**
   * Returns an open visit as it is in the org. Use this instead of `hasEndedElsewhere` for changes that must
   * not be sent without this check. Returns undefined if the visit has ended, or if the org does not respond:
   * then the user is told that `task` has failed.
   */
  async findOpen(id: string, task: Task): Promise<Event | undefined> {
    let orgVisit: Event | undefined;
    await this.saving.attempt(task, async () => (orgVisit = await this.fetchOpen(id)));
    return orgVisit;
  }

  /** Whether the org still has the visit. If not, tells the user. See `SavingService.exists`. */
  async exists(id: string): Promise<boolean> {
    const visit = this.events.getEventById(id);
    return !visit || this.saving.exists(this.events, visit, deletedMessage);
  }

  /**
   * Returns a planned visit that makes a new one unnecessary, because the user has planned it on another
   * tablet. Visits of other owners or types don't count: two managers can visit the same distributor.
   */
  async findDuplicate(visit: Event): Promise<PlannedVisit | undefined> {
    const plannedVisits = await this.fetchPlannedVisits(visit);
    return plannedVisits.find(
      ({ Id, OwnerId, RecordTypeId, Velmo_fld_idVelmo__c }) =>
        OwnerId === visit.OwnerId &&
        RecordTypeId === visit.RecordTypeId &&
        // A visit with the same ID from the tablet is the new visit itself. The org has created it, but its
        // response was lost.
        Velmo_fld_idVelmo__c !== visit.Velmo_fld_idVelmo__c &&
        !this.events.getEventById(Id),
    );
  }

  /**
   * Whether a visit is planned that replaces the recurring visit to the point of sale, no matter who makes
   * it. Virtual visits and those of promoters don't replace it.
   */
  async isRecurringVisitPlanned(visit: Event): Promise<boolean> {
    const plannedVisits = await this.fetchPlannedVisits(visit);
    return plannedVisits.some(
      ({ RecordTypeId }) =>
        ![Velmo_rt_visitaTelematica, Velmo_rt_visitaPromotorBH].some(
          (type) => type === this.recordTypes.getRecordTypeDeveloperName(RecordTypeId),
        ),
    );
  }

  /**
   * Returns all planned visits to the account of a visit, today or later. Earlier visits that are still
   * planned don't count, because their owners have forgotten to close them.
   */
  private async fetchPlannedVisits({ Velmo_fld_cuenta__c }: Event): Promise<PlannedVisit[]> {
    const plannedVisits = await this.http.getAll<PlannedVisit>(
      `SELECT Id, OwnerId, RecordTypeId, StartDateTime, Velmo_fld_idVelmo__c FROM Event WHERE Velmo_fld_cuenta__c = ${soqlText(Velmo_fld_cuenta__c)} AND Velmo_fld_estado__c = ${soqlText(EstadoVisita.PLANIFICADA)}`,
    );
    const today = this.dates.formatDateStringToSendToSF();
    return plannedVisits.filter(
      ({ StartDateTime }) => this.dates.getDayFromSFDate(StartDateTime) >= today,
    );
  }

  private fetchOpen(id: string): Promise<Event | undefined> {
    let request = this.runningRequests.get(id);
    if (!request) {
      // The sign-out has to wait, because a save follows.
      request = this.stores
        .whileSaving(() => this.requestOpen(id))
        .finally(() => this.runningRequests.delete(id));
      this.runningRequests.set(id, request);
    }
    return request;
  }

  private async requestOpen(id: string): Promise<Event | undefined> {
    const stored = this.events.getEventById(id);
    if (!stored || isLocalId(id)) return stored ?? new Event({ Id: id });
    if (!isOpen(stored)) return undefined;
    const row = await withTimeout(
      this.http.getRecord('Event', id, [...Event.fieldNames, 'LastModifiedById']),
      5000,
    );
    const orgVisit = row && new Event(row);
    const { Velmo_fld_estado__c } = orgVisit ?? {};
    // The org can also have received this state from this tablet, although the response was lost. The visit
    // then counts as open, so that the user can close it again, and with it its objectives.
    const isOwnState =
      row?.['LastModifiedById'] === this.users.userId &&
      this.updates.isSent(stored, { Velmo_fld_estado__c });
    if (orgVisit && (isOwnState || isOpen(orgVisit))) return orgVisit;
    // Do nothing if the tablet has learned the state in the meantime.
    if (!isOpen(stored)) return undefined;
    if (!orgVisit) this.saving.noteDeletedElsewhere(this.events, stored, deletedMessage);
    else this.noteEnded(stored, orgVisit);
    return undefined;
  }

  /** Shows a visit that was finished or annulled elsewhere as it is in the org, and tells the user. */
  private noteEnded(stored: Event, orgVisit: Event): void {
    this.events.noteUpdated(stored, this.http.cleanObj(orgVisit));
    this.stores.forgetRecord(stored.Id);
    this.stores.refreshForVisit(stored);
    this.endedElsewhere.add(stored);
    this.showEnd(stored);
  }

  private showEnd({ Velmo_fld_estado__c }: Event): void {
    const outcome = Velmo_fld_estado__c === EstadoVisita.NULA ? 'anulado' : 'finalizado';
    // Don't wait until the user closes the message. A loading indicator may cover it until the caller has
    // ended.
    void this.notifications.showAlertAceptar(
      'Aviso',
      `Esta actividad ya se había ${outcome}. Se queda como estaba.`,
    );
  }
}

const deletedMessage = 'La visita ya no existe: alguien la ha eliminado.';

/** Whether the visit is neither deleted nor finished nor annulled. Appointments from Outlook have no state. */
const isOpen = (visit: Event) =>
  isAlive(visit) && ['', EstadoVisita.PLANIFICADA].includes(visit.Velmo_fld_estado__c);
