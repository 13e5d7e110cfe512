import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../constants/codes';
import type { Event } from '../../models/event';
import type { PendingDraft } from '../../models/pending-change';
import { copyOf } from '../../models/record';
import { EventDataService } from '../data/event-data.service';
import { ProfileDataService } from '../data/profile-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { EditDrafts } from '../saving/edit-drafts';
import { SavingService, type Task } from '../saving/saving.service';
import { AutosavedTexts } from '../saving/autosaved-texts';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { isPlanned, isVisitNoEditableByGCA } from '../utils/visit-types';
import { OrgVisitService } from './visit-closing/org-visit.service';

/**
 * Saves changes to visits. Keeps unsaved changes until the org has accepted them, even if the user leaves the
 * page. The agenda and the pages of a visit show the visit with these changes.
 */
@Injectable({ providedIn: 'root' })
export class VisitEditsService {
  private readonly events = inject(EventDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly dates = inject(DateUtilsService);
  private readonly drafts = new AutosavedTexts<Event>().describedBy((id) => this.describe(id));
  /** Values that the user has selected, such as a time, until the org has accepted or rejected them. */
  private readonly pickedValues = new EditDrafts<Event>();
  /**
   * Messages about invalid input in visits. The key is the visit's ID. Invalid input isn't sent, and the
   * visit can't be closed until the user has corrected it.
   */
  readonly inputErrors = new EditDrafts<{ message: string }>().describedBy((id) =>
    this.describe(id),
  );

  /** Returns a copy of the visit with the user's unsaved changes. Undefined if the visit was deleted. */
  visit(id: string): Event | undefined {
    const stored = this.events.findAlive(id);
    return (
      stored &&
      Object.assign(
        copyOf(stored),
        this.drafts.of(id),
        this.pickedValues.of(id),
        this.events.moves().get(id),
      )
    );
  }

  /**
   * Whether the user can change the visit. Closed visits are read-only, and so are, for sales managers,
   * activities that their area manager leads.
   */
  isEditable(visit: Event): boolean {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    return isPlanned(visit) && !isVisitNoEditableByGCA(type, this.profiles.isGCA);
  }

  /** Keeps texts that the user has typed until they are saved. */
  updateDraft(id: string, texts: Partial<Event>): void {
    this.drafts.update(id, texts);
  }

  /** Whether the latest attempt to save this field has failed. */
  isRejected(id: string, field: keyof Event): boolean {
    return this.drafts.isRefused(id, field);
  }

  /**
   * Saves changes to a visit. `pickedValues` contains values that the user has just selected, such as a time.
   * If it is not empty, sends these values, and typed texts only when the visit is finished or annulled.
   * Otherwise, sends all texts that the user has typed. After a failure, tells the user, keeps the typed
   * texts for the next save, and resets the selected values.
   *
   * A rejected text doesn't prevent other changes, but a visit can only be finished if all its texts can be
   * saved.
   */
  async save(
    id: string,
    pickedValues: Partial<Event> = {},
    task: Task = 'guardar la visita',
  ): Promise<boolean> {
    const stored = this.events.getEventById(id);
    if (!stored) return false;
    const saveTexts = (textTask: Task) =>
      this.drafts.save(id, (texts) => this.sendSeparately(stored, texts, textTask));
    if (!Object.keys(pickedValues).length) return saveTexts(task);
    const { StartDateTime, EndDateTime, Velmo_fld_estado__c: state } = pickedValues;
    const isAnnulled = state === EstadoVisita.NULA;
    if (isAnnulled) await saveTexts('guardar los textos de la visita');
    const texts = state === EstadoVisita.CERRADA ? this.drafts.of(id) : {};

    const times = StartDateTime && EndDateTime ? { StartDateTime, EndDateTime } : undefined;
    if (times) this.events.noteMove(id, times);
    // Show a new state, such as "finished", only after the org has accepted it, because the whole page
    // depends on it.
    const { Velmo_fld_estado__c: _state, ...shownValues } = pickedValues;
    this.pickedValues.update(id, shownValues);
    const accepted = await this.send(stored, { ...texts, ...pickedValues }, task);
    this.pickedValues.forget(id, shownValues);
    if (times) this.events.endMove(id, times);
    if (accepted) this.drafts.forget(id, texts);
    else this.drafts.noteRefused(id, texts);
    if (accepted && isAnnulled) this.discardTexts(stored);
    this.refusedFields.removeMarks(Object.keys(pickedValues));
    return accepted;
  }

  /**
   * Sends each text in a separate request, so that a rejected text doesn't prevent the others from being
   * saved. Texts that were rejected before are sent last, because each request removes the error marks from
   * all fields. Marks that were set earlier would disappear.
   */
  private async sendSeparately(stored: Event, texts: Partial<Event>, task: Task): Promise<boolean> {
    const { Id } = stored;
    const names = Object.keys(texts) as (keyof Event & string)[];
    const isRejected = (name: keyof Event & string) => Number(this.drafts.isRefused(Id, name));
    names.sort((one, other) => isRejected(one) - isRejected(other));
    const saved = await Promise.all(
      names.map(async (name) => {
        const text = { [name]: texts[name] };
        const accepted = await this.send(stored, text, task);
        if (accepted) this.drafts.forget(Id, text);
        return accepted;
      }),
    );
    return saved.every(Boolean);
  }

  /**
   * Discards the rejected texts of an annulled visit, because no screen shows the visit any more and the user
   * could not correct them.
   */
  private discardTexts(annulled: Event): void {
    this.saving.discardRejected(this.events, annulled, this.drafts.of(annulled.Id));
    this.drafts.forget(annulled.Id);
  }

  private describe(id: string): PendingDraft {
    return { id, object: 'Actividad', name: this.events.nameOf(id) };
  }

  private async send(stored: Event, changes: Partial<Event>, task: Task): Promise<boolean> {
    const isMove = 'StartDateTime' in changes || 'EndDateTime' in changes;
    let isSkipped = false;
    const checkChanges = async () => {
      isSkipped = isMove && !(await this.canMove(stored, task));
      return isSkipped ? {} : changes;
    };
    const accepted = await this.saving.update(this.events, stored, checkChanges, task);
    // Update the date even if the change was not accepted, because the visit may have received a new time
    // that a colleague has set.
    stored.ActivityDate = this.dates.getDayFromSFDate(stored.StartDateTime);
    return accepted && !isSkipped;
  }

  /**
   * Whether the visit can be rescheduled, which is only possible while it is still planned in the org. If it
   * can't, or if the org does not respond, tells the user.
   */
  private async canMove(stored: Event, task: Task): Promise<boolean> {
    let isEnded = false;
    const check = async () =>
      (isEnded = this.orgVisits.wasEndedElsewhere(stored.Id, await this.orgVisits.read(stored.Id)));
    return (await this.saving.attempt(task, check)) && !isEnded;
  }
}
