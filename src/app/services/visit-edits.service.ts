import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../constants/codes';
import { Event } from '../models/event';
import { copyOf } from '../models/record';
import { EventDataService } from './data/event-data.service';
import { ProfileDataService } from './data/profile-data.service';
import { RecordTypeDataService } from './data/record-type-data.service';
import { Stores } from './data/stores';
import { Drafts } from './drafts';
import { SavingService, type Task } from './saving.service';
import { DateUtilsService } from './utils/date-utils.service';
import { isVisitNoEditableByGCA } from './utils/visit-types';

type Edits = Drafts<Partial<Event>>;

/** The org works out the day by itself. */
const sentFields = Event.fieldNames.filter((name) => name !== 'Id' && name !== 'ActivityDate');

/**
 * The one way by which a visit is changed on its own screens. They show the stored visit with what the user has
 * written over it. That stays here until the org has it, also while he is elsewhere.
 */
@Injectable({ providedIn: 'root' })
export class VisitEditsService {
  private readonly events = inject(EventDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly saving = inject(SavingService);
  private readonly stores = inject(Stores);
  private readonly dates = inject(DateUtilsService);
  private readonly typed: Edits = new Drafts(this.stores);
  /** What the user has picked, as long as it is on its way. */
  private readonly picked: Edits = new Drafts(this.stores);

  /** A copy for the screen. */
  visit(id: string): Event | undefined {
    const stored = this.events.getEventById(id);
    return stored && Object.assign(copyOf(stored), this.typed.get(id), this.picked.get(id));
  }

  /** Planned, and not one of the meetings that the user only reads. */
  isEditable({ RecordTypeId, Velmo_fld_estado__c }: Event): boolean {
    const type = this.recordTypes.getRecordTypeDeveloperName(RecordTypeId);
    return (
      Velmo_fld_estado__c === EstadoVisita.PLANIFICADA &&
      !isVisitNoEditableByGCA(type, this.profiles.isGCA)
    );
  }

  /** Notes a text while it is being typed. */
  type(id: string, texts: Partial<Event>): void {
    this.typed.set(id, { ...this.typed.get(id), ...texts });
  }

  /**
   * Sends the visit with all that was typed, and with what the user has picked just now. After a refusal he has
   * been told: typed texts wait for the next save, and what he picked is as it was.
   */
  async save(
    id: string,
    picked: Partial<Event> = {},
    task: Task = 'guardar la visita',
  ): Promise<boolean> {
    const stored = this.events.getEventById(id);
    if (!stored) return false;
    if (!this.typed.get(id) && !Object.keys(picked).length) return true;
    this.picked.set(id, { ...this.picked.get(id), ...picked });
    let sent: Partial<Event> = {};
    const accepted = await this.saving.update(
      this.events,
      stored,
      // The save before may have changed the visit.
      () => {
        sent = { ...this.typed.get(id) };
        const visit = { ...stored, ...sent, ...picked };
        return Object.fromEntries(sentFields.map((name) => [name, visit[name]]));
      },
      task,
    );
    if (accepted) {
      stored.ActivityDate = this.dates.getDayFromSFDate(stored.StartDateTime);
      this.forget(this.typed, id, sent);
    }
    this.forget(this.picked, id, picked);
    return accepted;
  }

  /** Before the user leaves the visit: unless it is being saved, what is left is sent once more. */
  async saveRest(id: string): Promise<void> {
    const stored = this.events.getEventById(id);
    if (stored && !this.stores.inSaving.has(stored)) await this.save(id);
  }

  /** What was changed in the meantime stays. */
  private forget(edits: Edits, id: string, sent: Partial<Event>): void {
    const left = Object.entries(edits.get(id) ?? {}).filter(
      ([name, value]) => sent[name as keyof Event] !== value,
    );
    edits.set(id, left.length ? Object.fromEntries(left) : undefined);
  }
}
