import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../constants/codes';
import type { Event } from '../../models/event';
import type { Waiting } from '../../models/pending-change';
import { copyOf } from '../../models/record';
import { EventDataService } from '../data/event-data.service';
import { ProfileDataService } from '../data/profile-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { Drafts } from '../saving/drafts';
import { SavingService, type Task } from '../saving/saving.service';
import { TypedTexts } from '../saving/typed-texts';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { isPlanned, isVisitNoEditableByGCA } from '../utils/visit-types';
import { HeldVisitService } from './visit-closing/held-visit.service';

/**
 * The one way by which a visit is changed, in the agenda and on its own screens. They show the stored visit with what
 * the user has written over it. That stays here until the org has it, also while he is elsewhere.
 */
@Injectable({ providedIn: 'root' })
export class VisitEditsService {
  private readonly events = inject(EventDataService);
  private readonly held = inject(HeldVisitService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly dates = inject(DateUtilsService);
  private readonly typed = new TypedTexts<Event>().describedBy((id) => this.describe(id));
  /** What the user has picked and the org has not answered yet. */
  private readonly picked = new Drafts<Event>();
  /** What is wrong in the fields of a visit, and therefore not sent. Like that it cannot be closed. */
  readonly mistakes = new Drafts<{ message: string }>().describedBy((id) => this.describe(id));

  /** A copy for the screen, unless the visit was deleted. */
  visit(id: string): Event | undefined {
    const stored = this.events.findAlive(id);
    return (
      stored &&
      Object.assign(
        copyOf(stored),
        this.typed.of(id),
        this.picked.of(id),
        this.events.moves().get(id),
      )
    );
  }

  /** Planned, and not one of the meetings that the user only reads. */
  isEditable(visit: Event): boolean {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    return isPlanned(visit) && !isVisitNoEditableByGCA(type, this.profiles.isGCA);
  }

  /** Notes a text while it is being typed. */
  type(id: string, texts: Partial<Event>): void {
    this.typed.note(id, texts);
  }

  /** The org has not taken what stands in the field. */
  isRefused(id: string, field: keyof Event): boolean {
    return this.typed.isRefused(id, field);
  }

  /**
   * Sends what the user has picked just now or, without that, all that was typed. After a refusal the user has been
   * told: typed texts wait for the next save, and what was picked is as it was. A text that the org refuses does not
   * hold back other changes; only a visit that is being finished needs all of its texts.
   */
  async save(
    id: string,
    picked: Partial<Event> = {},
    task: Task = 'guardar la visita',
  ): Promise<boolean> {
    const stored = this.events.getEventById(id);
    if (!stored) return false;
    const saveTexts = (textTask: Task) =>
      this.typed.save(id, (texts) => this.sendApart(stored, texts, textTask));
    if (!Object.keys(picked).length) return saveTexts(task);
    const { StartDateTime, EndDateTime, Velmo_fld_estado__c: state } = picked;
    const isAnnulled = state === EstadoVisita.NULA;
    if (isAnnulled) await saveTexts('guardar los textos de la visita');
    const texts = state === EstadoVisita.CERRADA ? this.typed.of(id) : {};

    const times = StartDateTime && EndDateTime ? { StartDateTime, EndDateTime } : undefined;
    if (times) this.events.noteMove(id, times);
    // With another state the whole page changes: not before the org has it.
    const { Velmo_fld_estado__c: _state, ...shown } = picked;
    this.picked.note(id, shown);
    const accepted = await this.send(stored, { ...texts, ...picked }, task);
    this.picked.forget(id, shown);
    if (times) this.events.endMove(id, times);
    if (accepted) this.typed.forget(id, texts);
    else this.typed.noteRefused(id, texts);
    if (accepted && isAnnulled) this.giveUpTexts(stored);
    this.refusedFields.forget(Object.keys(picked));
    return accepted;
  }

  /**
   * Sends each text by itself, because the org may refuse one of them. Those that it has refused before come last, so
   * that they are marked again in the end.
   */
  private async sendApart(stored: Event, texts: Partial<Event>, task: Task): Promise<boolean> {
    const { Id } = stored;
    const names = Object.keys(texts) as (keyof Event & string)[];
    const isRefused = (name: keyof Event & string) => Number(this.typed.isRefused(Id, name));
    names.sort((one, other) => isRefused(one) - isRefused(other));
    const saved = await Promise.all(
      names.map(async (name) => {
        const text = { [name]: texts[name] };
        const accepted = await this.send(stored, text, task);
        if (accepted) this.typed.forget(Id, text);
        return accepted;
      }),
    );
    return saved.every(Boolean);
  }

  /** Forgets refused texts of an annulled visit: no screen shows it, so they could not be corrected any more. */
  private giveUpTexts(annulled: Event): void {
    this.saving.giveUp(this.events, annulled, this.typed.of(annulled.Id));
    this.typed.forget(annulled.Id);
  }

  private describe(id: string): Waiting {
    return { id, object: 'Actividad', name: this.events.nameOf(id) };
  }

  private async send(stored: Event, changes: Partial<Event>, task: Task): Promise<boolean> {
    const isMove = 'StartDateTime' in changes || 'EndDateTime' in changes;
    let isLeft = false;
    const checked = async () => {
      isLeft = isMove && !(await this.canMove(stored, task));
      return isLeft ? {} : changes;
    };
    const accepted = await this.saving.update(this.events, stored, checked, task);
    // Update the day after a refusal too, because a colleague may have moved the visit.
    stored.ActivityDate = this.dates.getDayFromSFDate(stored.StartDateTime);
    return accepted && !isLeft;
  }

  /** Whether the visit is still planned in the org. If not, or if the org does not answer, the user is told. */
  private async canMove(stored: Event, task: Task): Promise<boolean> {
    let isEnded = false;
    const check = async () =>
      (isEnded = this.held.leaveIfEnded(stored.Id, await this.held.read(stored.Id)));
    return (await this.saving.attempt(task, check)) && !isEnded;
  }
}
