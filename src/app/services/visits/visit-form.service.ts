import { inject, Injectable, signal } from '@angular/core';
import { EstadoVisita } from '../../constants/codes';
import { Event, type VisitIds } from '../../models/event';
import { EventDataService } from '../data/event-data.service';
import { ApexService, errorWithCode } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { EditDrafts } from '../saving/edit-drafts';
import { RecordUpdateService } from '../saving/record-update.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { PagesService } from '../screen/pages.service';
import { Stores } from '../screen/stores';
import { ApexRefusal, reasonOf } from '../utils/messages';
import { isSameValue } from '../utils/same-value';
import { isPlanned } from '../utils/visit-types';
import type { ClosingState } from './visit-closing/closing-rules';
import { OrgVisitService } from './visit-closing/org-visit.service';
import { VisitFormRegistry } from './visit-form-registry';

/** Form about a visit, such as its checklist, as the org has stored it. */
export interface OrgForm<T> {
  answers: Partial<T>;
  /** Whether the form was ever saved. */
  isSaved: boolean;
}

const saveOptions = { loading: 'Guardando datos...', task: 'guardar los datos' };

/**
 * Base class for forms about a visit, such as its checklist, which the org stores separately from the visit.
 * Keeps unsaved answers until the org has accepted them, even if the user leaves the page. Subclasses define
 * the org's services for loading and saving the form, and the names of its fields.
 */
@Injectable()
export abstract class VisitFormService<T extends object> {
  /** Name under which the list of pending changes shows the form. */
  protected abstract readonly label: string;
  /** Path of the org's service that loads the form. The visit's ID is appended to it. */
  protected abstract readonly loadRoute: string;
  protected abstract readonly saveRoute: string;

  /**
   * Fields of the visit that are also stored in the form. If they change in the visit, the form has to be
   * saved again.
   */
  protected readonly repeatedFields: (keyof Event)[] = [];

  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly updates = inject(RecordUpdateService);
  private readonly stores = inject(Stores);
  private readonly events = inject(EventDataService);
  private readonly drafts = new EditDrafts<T>().describedBy((id) => ({
    object: this.label,
    name: this.events.nameOf(id),
  }));
  /** Saved forms, by the visit's ID. A form that could not be loaded is undefined. */
  private readonly forms = signal<ReadonlyMap<string, OrgForm<T> | undefined>>(new Map());
  private readonly runningLoads = new Map<string, Promise<void>>();
  /**
   * IDs of visits whose form was sent, but whose response was lost or reported an error. It is unknown
   * whether the org has the old or the new answers.
   */
  private readonly unconfirmedForms = new Set<string>();
  /** Visits as they were when their form was last saved on this tablet, by their ID. */
  private readonly savedVisits = new Map<string, Event>();

  constructor() {
    this.stores.register(this);
    inject(VisitFormRegistry).register(this);
  }

  /**
   * Returns the body of the request that saves the form. The request replaces the whole form in the org, so
   * `answers` contains the saved answers as well as the new ones.
   */
  protected abstract bodyOf(visit: Event, answers: Partial<T>): object;
  protected abstract parseResponse(response: object): OrgForm<T>;

  /** Returns a message for the user if the answers are invalid, otherwise undefined. */
  validationErrorOf?(answers: Partial<T>): string | undefined;

  clear(): void {
    this.forms.set(new Map());
    this.runningLoads.clear();
    this.unconfirmedForms.clear();
    this.savedVisits.clear();
  }

  async refreshForVisit({ Id }: VisitIds): Promise<void> {
    if (this.forms().has(Id)) await this.fetch(Id);
  }

  answersOf(id: string): Partial<T> {
    return { ...this.forms().get(id)?.answers, ...this.drafts.of(id) };
  }

  isSaved(id: string): boolean {
    return this.forms().get(id)?.isSaved ?? false;
  }

  /** Whether the user has typed answers that the org doesn't have. */
  hasUnsavedAnswers(id: string): boolean {
    return !!Object.keys(this.drafts.of(id)).length;
  }

  /**
   * Whether the form in the org differs from the page: the user has typed answers, or has changed one of
   * `repeatedFields` since the form was last saved.
   */
  isOutdated(visit: Event): boolean {
    const { Id } = visit;
    return (
      this.hasUnsavedAnswers(Id) ||
      (isPlanned(visit) && this.isSaved(Id) && this.hasChangedVisit(visit))
    );
  }

  /** Whether the form was saved and has no unsaved answers. */
  isUpToDate(id: string): boolean {
    return this.isSaved(id) && !this.hasUnsavedAnswers(id);
  }

  /** Whether the saved answers of the form could not be loaded from the org. */
  hasLoadingFailed(id: string): boolean {
    return this.forms().has(id) && !this.forms().get(id);
  }

  updateDraft(id: string, answers: Partial<T>): void {
    this.drafts.update(id, answers);
    this.discardUnchanged(id);
  }

  /** Discards the unsaved answers in the form of this visit. */
  forget(id: string): void {
    this.drafts.forget(id);
  }

  async load(id: string): Promise<void> {
    try {
      await this.fetch(id);
    } catch (error) {
      console.error(error);
      if (!this.forms().get(id)) this.keep(id, undefined);
      // If the form can't be loaded, it shows a notice. Show a message in addition only if the org gives a
      // reason.
      if ((error instanceof ApexRefusal || reasonOf(error)) && !this.pages.hasLeftPage)
        this.apex.showError(error, {
          task: 'descargar las respuestas guardadas',
          title: errorWithCode,
        });
    }
  }

  /** Saves the form and tells the user the result. Returns whether the org has accepted it. */
  async save(visit: Event): Promise<boolean> {
    if (!(await this.send(visit, this.orgVisits.hasEndedElsewhere(visit.Id)))) return false;
    await this.notifications.showAlertAceptar('Datos', 'Los datos se han guardado correctamente.');
    this.noteSaved(visit.Id);
    return true;
  }

  findValidationError(visit: Event): string | undefined {
    return this.hasUnsavedAnswers(visit.Id)
      ? this.validationErrorOf?.(this.answersOf(visit.Id))
      : undefined;
  }

  /**
   * Saves unsaved answers before the visit is closed, because the form of a closed visit can't be changed.
   * Tells the user only about a failure.
   *
   * If the user finishes the visit, also sends a saved form again that contains fields of the visit, because
   * these fields may have changed. If the org doesn't accept the form, the visit is finished nevertheless,
   * unless the user has changed these fields on this tablet.
   */
  async saveUnsavedInput(
    visit: Event,
    state: ClosingState,
    showError?: (failure: unknown) => unknown,
  ): Promise<boolean> {
    const { Id } = visit;
    const isRepeated =
      state === EstadoVisita.CERRADA && !!this.repeatedFields.length && this.isSaved(Id);
    const isChanged = this.hasUnsavedAnswers(Id) || (isRepeated && this.hasChangedVisit(visit));
    if (!isChanged && !isRepeated) return true;
    const hasEnded = this.orgVisits.hasEndedElsewhere(Id);
    const accepted = await this.send(visit, hasEnded, isChanged ? showError : () => undefined);
    if (accepted) this.noteSaved(Id);
    return accepted || !isChanged || hasEnded;
  }

  /** Whether the user has changed one of `repeatedFields` on this tablet since the form was last saved. */
  private hasChangedVisit(visit: Event): boolean {
    const saved = this.savedVisits.get(visit.Id);
    const stored = this.events.getEventById(visit.Id) ?? visit;
    return this.repeatedFields.some((name) => {
      const value = visit[name];
      const isOwn =
        !isSameValue(value, stored[name]) || this.updates.isSent(stored, { [name]: value });
      return isOwn && !(saved && isSameValue(value, saved[name]));
    });
  }

  /** Saves the answers in the org. Sends nothing if `hasEnded` resolves with true. */
  private async send(
    visit: Event,
    hasEnded: Promise<boolean>,
    showError?: (failure: unknown) => unknown,
  ): Promise<boolean> {
    const { Id } = visit;
    let current = visit;
    const fail = (error: unknown, title?: typeof errorWithCode) => {
      console.error(error);
      if (showError) showError(error);
      else this.apex.showError(error, { ...saveOptions, title });
      return false;
    };
    try {
      // Load the form first. The save replaces all answers in the org, and would otherwise overwrite new
      // answers of a colleague with old ones.
      await this.loading.during(saveOptions.loading, async () => {
        [current] = await Promise.all([this.fetchCurrent(visit), this.fetch(Id), hasEnded]);
      });
    } catch (error) {
      return !(await hasEnded) && fail(error, errorWithCode);
    }
    if (await hasEnded) return false;
    const draft = this.drafts.of(Id);
    const answers = this.answersOf(Id);
    const validationError = this.validationErrorOf?.(answers);
    if (validationError) {
      if (!showError) void this.notifications.showToast(validationError);
      return false;
    }
    this.unconfirmedForms.add(Id);
    try {
      await this.loading.during(saveOptions.loading, () =>
        this.apex.deliver(this.saveRoute, this.bodyOf(current, answers), {}),
      );
    } catch (error) {
      this.fetch(Id).catch(console.error);
      return fail(error);
    }
    this.unconfirmedForms.delete(Id);
    this.savedVisits.set(Id, { ...visit });
    this.keep(Id, { answers, isSaved: this.isSaved(Id) });
    this.drafts.forget(Id, draft);
    return true;
  }

  /**
   * Returns the visit with the org's current values in those fields that the form contains too. Fields that
   * the user has changed keep the user's values.
   */
  private async fetchCurrent(visit: Event): Promise<Event> {
    const stored = this.events.getEventById(visit.Id);
    if (!stored || !this.repeatedFields.length) return visit;
    const userChanges = this.repeatedFields
      .filter((name) => visit[name] !== stored[name])
      .map((name) => [name, visit[name]]);
    const row = await this.http.getRecord('Event', visit.Id, ['Id', ...this.repeatedFields]);
    return Object.assign(new Event(row), Object.fromEntries(userChanges));
  }

  /**
   * Loads the form. Simultaneous calls share one request, so that no late response can replace newer answers.
   */
  private fetch(id: string): Promise<void> {
    let load = this.runningLoads.get(id);
    if (!load) {
      load = this.requestForm(id).finally(() => this.runningLoads.delete(id));
      this.runningLoads.set(id, load);
    }
    return load;
  }

  private async requestForm(id: string): Promise<void> {
    const previousForm = this.forms().get(id);
    const response = await this.http.getApexRest<unknown>(this.loadRoute + id);
    // An empty response means that the org has no saved form for this visit.
    const form = response
      ? this.parseResponse(this.apex.read(response, { extraParses: 1 }))
      : (previousForm ?? { answers: {}, isSaved: false });
    // Ignore the response if the form was saved since the request.
    if (previousForm !== this.forms().get(id)) return;
    this.keep(id, form);
    this.unconfirmedForms.delete(id);
    this.discardUnchanged(id);
  }

  /**
   * Discards typed answers that equal the saved ones. After a save without a response, keeps them, because it
   * is unknown which answers the org has.
   */
  private discardUnchanged(id: string): void {
    const form = this.forms().get(id);
    if (!form || this.unconfirmedForms.has(id)) return;
    const unchanged = Object.entries(this.drafts.of(id)).filter(
      ([name, value]) => (value ?? '') === (form.answers[name as keyof T] ?? ''),
    );
    this.drafts.forget(id, Object.fromEntries(unchanged) as Partial<T>);
  }

  private noteSaved(id: string): void {
    const form = this.forms().get(id);
    if (form) this.keep(id, { ...form, isSaved: true });
  }

  private keep(id: string, form: OrgForm<T> | undefined): void {
    this.forms.update((forms) => new Map(forms).set(id, form));
  }
}
