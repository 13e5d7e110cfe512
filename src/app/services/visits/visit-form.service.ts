import { inject, Injectable, signal } from '@angular/core';
import { Event } from '../../models/event';
import { EventDataService } from '../data/event-data.service';
import { ApexService, errorWithCode } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { EditDrafts } from '../saving/edit-drafts';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { ApexRefusal, reasonOf } from '../utils/messages';
import { VisitFormRegistry } from './visit-form-registry';

/** Form as the org has it, and whether it was ever saved. */
export interface OrgForm<T> {
  answers: Partial<T>;
  isSaved: boolean;
}

const saveOptions = { loading: 'Guardando datos...', task: 'guardar los datos' };

/**
 * Base for forms about a visit that the org stores separately from the visit. Unsaved answers are kept here
 * until the org has accepted them, even if the user leaves the page. Subclasses define the services for
 * loading and saving, and the names of the fields.
 */
@Injectable()
export abstract class VisitFormService<T extends object> {
  /** Name of the form in the list of pending changes. */
  protected abstract readonly label: string;
  /** Route that loads the form. The visit's ID is appended to it. */
  protected abstract readonly loadRoute: string;
  protected abstract readonly saveRoute: string;

  /** Fields of the visit that the form repeats. They may have changed since the form was saved. */
  protected readonly repeatedFields: (keyof Event)[] = [];

  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly events = inject(EventDataService);
  private readonly drafts = new EditDrafts<T>().describedBy((id) => ({
    object: this.label,
    name: this.events.nameOf(id),
  }));
  /** Forms by the visit's ID. Undefined if the org could not be asked. */
  private readonly forms = signal<ReadonlyMap<string, OrgForm<T> | undefined>>(new Map());
  private readonly runningLoads = new Map<string, Promise<void>>();
  /** IDs of visits whose form was sent, while it is unknown which answers the org has. */
  private readonly unconfirmedForms = new Set<string>();

  constructor() {
    this.stores.register(this);
    inject(VisitFormRegistry).register(this);
  }

  /**
   * Returns the body of the request, which replaces the whole form in the org. `answers` contains both saved
   * and newly typed ones.
   */
  protected abstract bodyOf(visit: Event, answers: Partial<T>): object;
  protected abstract parseResponse(response: object): OrgForm<T>;

  /** Returns why the answers can't be sent as they are, as a message for the user. */
  validationErrorOf?(answers: Partial<T>): string | undefined;

  clear(): void {
    this.forms.set(new Map());
    this.runningLoads.clear();
    this.unconfirmedForms.clear();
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

  /** Whether the form was saved and has no unsaved answers. */
  isUpToDate(id: string): boolean {
    return this.isSaved(id) && !this.hasUnsavedAnswers(id);
  }

  /** Whether the saved answers could not be loaded. */
  hasLoadingFailed(id: string): boolean {
    return this.forms().has(id) && !this.forms().get(id);
  }

  updateDraft(id: string, answers: Partial<T>): void {
    this.drafts.update(id, answers);
    this.discardUnchanged(id);
  }

  /** Discards unsaved answers. */
  forget(id: string): void {
    this.drafts.forget(id);
  }

  async load(id: string): Promise<void> {
    try {
      await this.fetch(id);
    } catch (error) {
      console.error(error);
      if (!this.forms().get(id)) this.keep(id, undefined);
      // If the org gives no reason, the notice in the form is enough.
      if (error instanceof ApexRefusal || reasonOf(error))
        this.apex.showError(error, {
          task: 'descargar las respuestas guardadas',
          title: errorWithCode,
        });
    }
  }

  /** Saves the form and tells the user the result. Returns whether the org has accepted it. */
  async save(visit: Event): Promise<boolean> {
    if (!(await this.send(visit))) return false;
    await this.notifications.showAlertAceptar('Datos', 'Los datos se han guardado correctamente.');
    this.noteSaved(visit.Id);
    return true;
  }

  findValidationError(visit: Event): string | undefined {
    return this.shouldBeSaved(visit)
      ? this.validationErrorOf?.(this.answersOf(visit.Id))
      : undefined;
  }

  /**
   * Saves typed answers before the visit is closed, because this is impossible afterwards. Tells the user
   * only about a failure.
   */
  async saveUnsavedInput(visit: Event): Promise<boolean> {
    if (!this.shouldBeSaved(visit)) return true;
    const accepted = await this.send(visit);
    if (accepted) this.noteSaved(visit.Id);
    return accepted;
  }

  /**
   * Whether the form has to be sent before the visit is closed: it has unsaved answers, or repeats fields of
   * the visit.
   */
  private shouldBeSaved({ Id }: Event): boolean {
    return this.hasUnsavedAnswers(Id) || (!!this.repeatedFields.length && this.isSaved(Id));
  }

  private async send(visit: Event): Promise<boolean> {
    const { Id } = visit;
    let current = visit;
    try {
      // Load the form first, because a save also replaces the answers that a colleague has given in the
      // meantime.
      await this.loading.during(saveOptions.loading, async () => {
        await this.fetch(Id);
        current = await this.fetchCurrent(visit);
      });
    } catch (error) {
      console.error(error);
      this.apex.showError(error, { ...saveOptions, title: errorWithCode });
      return false;
    }
    const draft = this.drafts.of(Id);
    const answers = this.answersOf(Id);
    const validationError = this.validationErrorOf?.(answers);
    if (validationError) {
      void this.notifications.showToast(validationError);
      return false;
    }
    const body = this.bodyOf(current, answers);
    this.unconfirmedForms.add(Id);
    if (!(await this.apex.post(this.saveRoute, body, saveOptions))) {
      this.fetch(Id).catch(console.error);
      return false;
    }
    this.unconfirmedForms.delete(Id);
    this.keep(Id, { answers, isSaved: this.isSaved(Id) });
    this.drafts.forget(Id, draft);
    return true;
  }

  /**
   * Returns the visit with the org's current values of the repeated fields, and with the user's changes to
   * them.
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
   * Loads the form. Calls during a running request share it, because a second response could be older than a
   * save.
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
    const { userCount } = this.stores;
    const previousForm = this.forms().get(id);
    const response = await this.http.getApexRest<unknown>(this.loadRoute + id);
    // An empty response means that nothing was saved yet.
    const form = response
      ? this.parseResponse(this.apex.read(response, { extraParses: 1 }))
      : (previousForm ?? { answers: {}, isSaved: false });
    // Ignore the response if the form was saved in the meantime.
    if (userCount !== this.stores.userCount || previousForm !== this.forms().get(id)) return;
    this.keep(id, form);
    this.unconfirmedForms.delete(id);
    this.discardUnchanged(id);
  }

  /** Discards typed answers that are the same in the org, unless it is unknown what the org has. */
  private discardUnchanged(id: string): void {
    const form = this.forms().get(id);
    if (!form || this.unconfirmedForms.has(id)) return;
    const unchanged = Object.entries(this.drafts.of(id)).filter(
      ([name, value]) => (value ?? '') === (form.answers[name as keyof T] ?? ''),
    );
    this.drafts.forget(id, Object.fromEntries(unchanged) as Partial<T>);
  }

  /** Notes that the form was saved. */
  private noteSaved(id: string): void {
    const form = this.forms().get(id);
    if (form) this.keep(id, { ...form, isSaved: true });
  }

  private keep(id: string, form: OrgForm<T> | undefined): void {
    this.forms.update((forms) => new Map(forms).set(id, form));
  }
}
