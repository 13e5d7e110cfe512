import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../constants/codes';
import type { Event } from '../../models/event';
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
import { VisitFormRegistry } from './visit-form-registry';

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
  private readonly drafts = new AutosavedTexts<Event>().describedBy((id) =>
    this.events.describeDraft(id),
  );
  /** Values that the user has selected, such as a time, until the org has accepted or rejected them. */
  private readonly pickedValues = new EditDrafts<Event>();
  /**
   * Messages about invalid input in visits. The key is the visit's ID. Invalid input isn't sent, and the
   * visit can't be closed until the user has corrected it.
   */
  readonly inputErrors = new EditDrafts<{ message: string }>().describedBy((id) =>
    this.events.describeDraft(id),
  );

  constructor() {
    inject(VisitFormRegistry).register({
      // The request that finishes a visit also contains its texts, so save them here only if the visit is
      // annulled.
      saveUnsavedInput: async ({ Id }, state, showError) =>
        state === EstadoVisita.CERRADA || this.save(Id, {}, showError),
      findValidationError: ({ Id }) => this.inputErrors.of(Id).message,
    });
  }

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
   * Without them, saves the texts that the user has typed. After a failure, tells the user, keeps the typed
   * texts for the next save, and resets the selected values.
   */
  async save(
    id: string,
    pickedValues: Partial<Event> = {},
    task: Task = 'guardar la visita',
  ): Promise<boolean> {
    const stored = this.events.getEventById(id);
    if (!stored) return false;
    if (!Object.keys(pickedValues).length) return this.saveTexts(stored, task);
    const { StartDateTime, EndDateTime } = pickedValues;
    const times = StartDateTime && EndDateTime ? { StartDateTime, EndDateTime } : undefined;
    if (times) this.events.noteMove(id, times);
    this.pickedValues.update(id, pickedValues);
    let hasEnded = false;
    let orgVisit: Event | undefined;
    const checkVisit = async () => {
      // A visit can only be moved if it is certain that nobody has closed it. Closed visits still allow other
      // choices, such as the representative whom the user has accompanied.
      const isMove = 'StartDateTime' in pickedValues || 'EndDateTime' in pickedValues;
      if (isMove) orgVisit = await this.orgVisits.findOpen(id, task);
      hasEnded = isMove
        ? !orgVisit
        : isPlanned(stored) && (await this.orgVisits.hasEndedElsewhere(id));
      return hasEnded ? {} : pickedValues;
    };
    const accepted = await this.saving.update(this.events, stored, checkVisit, task, {
      orgValues: () => orgVisit,
    });
    // Update the date even if the change was not accepted, because the visit may have received a new time
    // that a colleague has set.
    stored.ActivityDate = this.dates.getDayFromSFDate(stored.StartDateTime);
    this.pickedValues.forget(id, pickedValues);
    if (times) this.events.endMove(id, times);
    this.refusedFields.removeMarks(Object.keys(pickedValues));
    return accepted && !hasEnded;
  }

  /**
   * Saves values together with all texts that the user has typed. If the org rejects one of them, it saves
   * nothing.
   */
  async saveWithTexts(stored: Event, values: Partial<Event>, task: Task): Promise<boolean> {
    const texts = this.drafts.of(stored.Id);
    const accepted = await this.saving.update(this.events, stored, { ...texts, ...values }, task);
    if (accepted) this.drafts.forget(stored.Id, texts);
    else this.drafts.noteRefused(stored.Id, texts);
    return accepted;
  }

  private saveTexts(stored: Event, task: Task): Promise<boolean> {
    return this.drafts.save(
      stored.Id,
      async (texts) =>
        (await this.orgVisits.hasEndedElsewhere(stored.Id)) ||
        this.sendSeparately(stored, texts, task),
    );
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
        const accepted = await this.saving.update(this.events, stored, text, task);
        if (accepted) this.drafts.forget(Id, text);
        return accepted;
      }),
    );
    return saved.every(Boolean);
  }
}
