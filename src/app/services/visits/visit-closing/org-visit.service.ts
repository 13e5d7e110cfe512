import { inject, Injectable } from '@angular/core';
import { developerNames, EstadoVisita } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { EventDataService } from '../../data/event-data.service';
import { RecordTypeDataService } from '../../data/record-type-data.service';
import { HttpService } from '../../org/http.service';
import { SavingService } from '../../saving/saving.service';
import { NotificationsService } from '../../screen/notifications.service';
import { DateUtilsService } from '../../utils/date-utils.service';
import { soqlText } from '../../utils/soql-text';

const fields = [
  'Velmo_fld_estado__c',
  'Velmo_fld_fechaHoraCierre__c',
  'StartDateTime',
  'EndDateTime',
] as const;
export type OrgVisit = Pick<Event, (typeof fields)[number]>;
type PlannedVisit = Pick<Event, 'Id' | 'StartDateTime' | 'Velmo_fld_idVelmo__c'>;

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

  /** Returns the current state and times of the visit in the org, or undefined if the visit was deleted. */
  read(id: string): Promise<OrgVisit | undefined> {
    return this.http.getRecord<OrgVisit>('Event', id, fields);
  }

  /** Whether the org still has the visit. If not, tells the user. See `SavingService.exists`. */
  async exists(id: string): Promise<boolean> {
    const visit = this.events.getEventById(id);
    return (
      !visit ||
      this.saving.exists(this.events, visit, 'La visita ya no existe: alguien la ha eliminado.')
    );
  }

  /**
   * Whether the point of sale has another planned visit, today or later. Virtual visits don't count, because
   * they don't replace the recurring visit. Past visits that nobody has closed don't count either.
   */
  async isPlannedAgain({ Velmo_fld_cuenta__c: account }: Event): Promise<boolean> {
    const plannedVisits = await this.http.getAll<Pick<Event, 'RecordTypeId' | 'StartDateTime'>>(
      `SELECT RecordTypeId, StartDateTime FROM Event WHERE Velmo_fld_cuenta__c = ${soqlText(account)} AND Velmo_fld_estado__c = ${soqlText(EstadoVisita.PLANIFICADA)}`,
    );
    const today = this.dates.formatDateStringToSendToSF();
    return plannedVisits.some(
      ({ RecordTypeId, StartDateTime }) =>
        this.dates.getDayFromSFDate(StartDateTime) >= today &&
        this.recordTypes.getRecordTypeDeveloperName(RecordTypeId) !==
          developerNames.event.Velmo_rt_visitaTelematica,
    );
  }

  /**
   * Whether the visit was finished or annulled since the sign-in, by a colleague or on another tablet. If so,
   * updates the visit on the tablet from the org and tells the user. States in `expected` don't count,
   * because the user's own request may have set them.
   */
  wasEndedElsewhere(id: string, orgVisit: OrgVisit | undefined, ...expected: string[]): boolean {
    const state = orgVisit?.Velmo_fld_estado__c;
    if (!state || [EstadoVisita.PLANIFICADA, ...expected].includes(state)) return false;
    const stored = this.events.getEventById(id);
    if (stored) this.events.noteUpdated(stored, orgVisit);
    const outcome = state === EstadoVisita.NULA ? 'anulado' : 'finalizado';
    // Don't wait until the user closes the message. A loading indicator may cover it until this function has
    // returned.
    void this.notifications.showAlertAceptar(
      'Aviso',
      `Esta actividad ya se había ${outcome}. Se queda como estaba.`,
    );
    return true;
  }

  /**
   * Returns planned visits to the same account that the org has, but not the tablet, for example because a
   * colleague has planned them. Only visits of the same type count.
   */
  async findPlannedElsewhere({
    RecordTypeId,
    Velmo_fld_cuenta__c,
  }: Event): Promise<PlannedVisit[]> {
    const criteria = {
      RecordTypeId,
      Velmo_fld_cuenta__c,
      Velmo_fld_estado__c: EstadoVisita.PLANIFICADA,
    };
    const conditions = Object.entries(criteria).map(
      ([name, value]) => `${name} = ${soqlText(value)}`,
    );
    const plannedVisits = await this.http.getAll<PlannedVisit>(
      `SELECT Id, StartDateTime, Velmo_fld_idVelmo__c FROM Event WHERE ${conditions.join(' AND ')}`,
    );
    return plannedVisits.filter(({ Id }) => !this.events.getEventById(Id));
  }
}
