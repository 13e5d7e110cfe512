import { inject, Injectable, signal } from '@angular/core';
import { addDays } from 'date-fns';
import { EstadoVisita } from '../../constants/codes';
import { Event } from '../../models/event';
import type { PendingDraft, SincroRecord } from '../../models/pending-change';
import type { DateValue } from '../utils/date-utils.service';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';
import { RecordTypeDataService } from './record-type-data.service';
import { UserDataService } from './user-data.service';

type Times = Pick<Event, 'StartDateTime' | 'EndDateTime'>;

/** Whether the visit is neither deleted nor annulled. */
export const takesPlace = (event: Event) =>
  isAlive(event) && event.Velmo_fld_estado__c !== EstadoVisita.NULA;

/**
 * Returns a function that roughly checks whether a visit takes place between two days. It compares dates as
 * texts, because parsing the dates of all visits takes too long. Because of time zones, it also accepts some
 * visits on neighbouring days.
 */
export function mayOverlap(from: Date, to = from): (event: Event) => boolean {
  const [first, last] = [addDays(from, -2), addDays(to, 2)].map((date) => date.toISOString());
  return ({ StartDateTime, EndDateTime }) =>
    StartDateTime < last && (EndDateTime || StartDateTime) > first;
}

/** In-memory store of the visits and other activities of all users. */
@Injectable({ providedIn: 'root' })
export class EventDataService extends RecordStore<Event> {
  readonly apiName = 'Event';
  protected readonly type = Event;

  readonly setEvents = this.set;
  readonly getEvents = this.list;
  readonly getEventById = this.find;

  private readonly users = inject(UserDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  /**
   * New start and end of each visit that the user has just moved, by the visit's ID. Kept until the org has
   * answered.
   */
  readonly moves = signal<ReadonlyMap<string, Times>>(new Map());

  override clear(): void {
    super.clear();
    this.moves.set(new Map());
  }

  noteMove(id: string, times: Times): void {
    this.moves.update((moves) => new Map(moves).set(id, times));
  }

  /**
   * Forgets the new start and end of a visit after the org has answered. Does nothing if the user has moved
   * the visit again since `times` was noted.
   */
  endMove(id: string, times: Times): void {
    if (this.moves().get(id) === times)
      this.moves.update((moves) => new Map([...moves].filter(([visitId]) => visitId !== id)));
  }

  /**
   * Creates a visit with a local ID. The visit keeps this ID in `Velmo_fld_idVelmo__c` after it has got its
   * ID from the org.
   */
  createEventObject(): Event {
    const event = this.create();
    event.Velmo_fld_idVelmo__c = event.Id;
    return event;
  }

  getEventByIdApp(id: string): Event | undefined {
    return this.findBy('Velmo_fld_idVelmo__c', id)[0];
  }

  /** Returns the signed-in user's visits to an account, newest first. */
  getEventsByAccountId(id: string): Event[] {
    const owner = this.users.getMyUser()?.Id;
    return this.findBy('Velmo_fld_cuenta__c', id)
      .filter((event) => takesPlace(event) && event.OwnerId === owner)
      .sort((a, b) => this.dates.compareDates(b.StartDateTime, a.StartDateTime) ?? 0);
  }

  getLastEventsByAccountId(id: string): Event[] {
    return this.getEventsByAccountId(id).slice(0, 3);
  }

  /**
   * Returns a user's visits, except annulled ones. Visits that the user has just moved already have their new
   * start and end.
   */
  getEventsNotAnnuled(idUser: string): Event[] {
    const moves = this.moves();
    return this.findBy('OwnerId', idUser)
      .filter(takesPlace)
      .map((event) => (moves.has(event.Id) ? { ...event, ...moves.get(event.Id) } : event));
  }

  getEventsByDate(date: DateValue, idUser: string): Event[] {
    const day = this.dates.getFormatDateAndHourToSF(date);
    if (!day) return [];
    return this.getEventsNotAnnuled(idUser)
      .filter(mayOverlap(this.dates.getDateFromString(date)))
      .filter(({ StartDateTime }) => this.dates.getDayFromSFDate(StartDateTime) === day);
  }

  /** Whether the signed-in user already has a visit of this type with the same start and end. */
  isEventDuplicated(tipo: string, fechaInicio: string, fechaFin: string): boolean {
    return this.getEventsNotAnnuled(this.users.getMyUser()?.Id ?? '').some(
      (event) =>
        event.RecordTypeId === tipo &&
        this.dates.isSameDate(event.StartDateTime, fechaInicio) &&
        this.dates.isSameDate(event.EndDateTime, fechaFin),
    );
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Actividad', ({ Id }) => this.nameOf(Id));
  }

  /** Describes unsaved work on an activity for the list of pending changes. */
  describeDraft(id: string): PendingDraft {
    return { id, object: 'Actividad', name: this.nameOf(id) };
  }

  /**
   * Returns the subject of an activity. If it has none, for example because it was imported into the org,
   * returns the name of its type.
   */
  subjectOf({ Subject, RecordTypeId = '' }: Partial<Event> = {}): string {
    return Subject || (this.recordTypes.getRecordTypeById(RecordTypeId)?.Name ?? '');
  }

  /** Returns the name of the visited account. If an activity has no account, returns its subject. */
  titleOf(event: Partial<Event> = {}): string {
    return this.accounts.getAccountName(event.Velmo_fld_cuenta__c ?? '') || this.subjectOf(event);
  }

  /**
   * Returns the name by which users know an activity: the point of sale of a visit, otherwise the subject.
   */
  nameOf(id: string): string {
    const event = this.find(id);
    const subject = this.subjectOf(event);
    return ['Visita PdV', 'Visita Promotor BH'].includes(subject) ? this.titleOf(event) : subject;
  }
}
