import { inject, Injectable, signal } from '@angular/core';
import { Event } from '../../models/event';
import { EventDataService } from '../data/event-data.service';
import { ApexService, errorWithCode } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { Drafts } from '../saving/drafts';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { ApexRefusal, reasonOf } from '../utils/messages';
import { OpenForms } from './open-forms';

/** What the org has of a form, and whether anybody has saved it yet. */
export interface HeldForm<T> {
  answers: Partial<T>;
  isSaved: boolean;
}

const call = { loading: 'Guardando datos...', task: 'guardar los datos' };

/**
 * A form about a visit that the org keeps apart from the visit itself. What the user writes over it stays here until
 * the org has it, also while he is elsewhere. Each form adds its two services, and how they call its fields.
 */
@Injectable()
export abstract class VisitFormService<T extends object> {
  /** What the list of pending changes calls it. */
  protected abstract readonly label: string;
  /** Up to the visit's id, which ends it. */
  protected abstract readonly loadRoute: string;
  protected abstract readonly saveRoute: string;

  /** What the form repeats of its visit, which may have changed since it was saved. */
  protected readonly repeated: (keyof Event)[] = [];

  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly events = inject(EventDataService);
  private readonly typed = new Drafts<T>().describedBy((id) => ({
    object: this.label,
    name: this.events.nameOf(id),
  }));
  /** By the visit's id; nothing where the org could not be asked. */
  private readonly forms = signal<ReadonlyMap<string, HeldForm<T> | undefined>>(new Map());
  private readonly loads = new Map<string, Promise<void>>();
  /** They were sent, and nobody has heard since what the org has. */
  private readonly inDoubt = new Set<string>();

  constructor() {
    this.stores.register(this);
    inject(OpenForms).register(this);
  }

  /** The org replaces the whole form by the body; it is called with what was saved before and typed since. */
  protected abstract bodyOf(visit: Event, answers: Partial<T>): object;
  protected abstract read(answer: object): HeldForm<T>;

  /** Why answers are not sent as they are, in words for the user. */
  mistakeIn?(answers: Partial<T>): string | undefined;

  clear(): void {
    this.forms.set(new Map());
    this.loads.clear();
    this.inDoubt.clear();
  }

  answersOf(id: string): Partial<T> {
    return { ...this.forms().get(id)?.answers, ...this.typed.of(id) };
  }

  isSaved(id: string): boolean {
    return this.forms().get(id)?.isSaved ?? false;
  }

  /** The user has written what the org does not have. */
  isTyped(id: string): boolean {
    return !!Object.keys(this.typed.of(id)).length;
  }

  /** The org has the form as it stands here. */
  isUpToDate(id: string): boolean {
    return this.isSaved(id) && !this.isTyped(id);
  }

  /** The org could not be asked what was saved before. */
  isUnread(id: string): boolean {
    return this.forms().has(id) && !this.forms().get(id);
  }

  type(id: string, answers: Partial<T>): void {
    this.typed.note(id, answers);
    this.forgetHeld(id);
  }

  /** What the user has written is not to be sent any more. */
  forget(id: string): void {
    this.typed.forget(id);
  }

  async load(id: string): Promise<void> {
    try {
      await this.fetch(id);
    } catch (error) {
      console.error(error);
      if (!this.forms().get(id)) this.keep(id, undefined);
      // Where the org gives no reason, the form itself says enough.
      if (error instanceof ApexRefusal || reasonOf(error))
        this.apex.tell(error, { task: 'descargar las respuestas guardadas', title: errorWithCode });
    }
  }

  /** Tells the user how it ended, and the caller whether the org has it. */
  async save(visit: Event): Promise<boolean> {
    if (!(await this.send(visit))) return false;
    await this.notifications.showAlertAceptar('Datos', 'Los datos se han guardado correctamente.');
    this.noteSaved(visit.Id);
    return true;
  }

  mistakeBefore(visit: Event): string | undefined {
    return this.isDue(visit) ? this.mistakeIn?.(this.answersOf(visit.Id)) : undefined;
  }

  /** What was typed and not saved, before nobody can do so any more. The user is told of a failure only. */
  async saveTyped(visit: Event): Promise<boolean> {
    if (!this.isDue(visit)) return true;
    const accepted = await this.send(visit);
    if (accepted) this.noteSaved(visit.Id);
    return accepted;
  }

  /** The org does not have the form as it is to be when the visit ends. */
  private isDue({ Id }: Event): boolean {
    return this.isTyped(Id) || (!!this.repeated.length && this.isSaved(Id));
  }

  private async send(visit: Event): Promise<boolean> {
    const { Id } = visit;
    let current = visit;
    try {
      // The form replaces the whole, also what somebody else has answered meanwhile.
      await this.loading.during(call.loading, async () => {
        await this.fetch(Id);
        current = await this.currentOf(visit);
      });
    } catch (error) {
      console.error(error);
      this.apex.tell(error, { ...call, title: errorWithCode });
      return false;
    }
    const typed = this.typed.of(Id);
    const answers = this.answersOf(Id);
    const mistake = this.mistakeIn?.(answers);
    if (mistake) {
      void this.notifications.showToast(mistake);
      return false;
    }
    const body = this.bodyOf(current, answers);
    this.inDoubt.add(Id);
    if (!(await this.apex.post(this.saveRoute, body, call))) {
      this.fetch(Id).catch(console.error);
      return false;
    }
    this.inDoubt.delete(Id);
    this.keep(Id, { answers, isSaved: this.isSaved(Id) });
    this.typed.forget(Id, typed);
    return true;
  }

  /** What the form repeats of the visit as the org has it now, with what the user has changed over it. */
  private async currentOf(visit: Event): Promise<Event> {
    const stored = this.events.getEventById(visit.Id);
    if (!stored || !this.repeated.length) return visit;
    const own = this.repeated
      .filter((name) => visit[name] !== stored[name])
      .map((name) => [name, visit[name]]);
    const row = await this.http.getRecord('Event', visit.Id, ['Id', ...this.repeated]);
    return Object.assign(new Event(row), Object.fromEntries(own));
  }

  /** Asked again while an answer is on its way, it gives that one: a later one could be older than a save. */
  private fetch(id: string): Promise<void> {
    let load = this.loads.get(id);
    if (!load) {
      load = this.ask(id).finally(() => this.loads.delete(id));
      this.loads.set(id, load);
    }
    return load;
  }

  private async ask(id: string): Promise<void> {
    const { user } = this.stores;
    const held = this.forms().get(id);
    const answer = await this.http.getApexRest<unknown>(this.loadRoute + id);
    // Nothing at all means that nothing was saved.
    const form = answer
      ? this.read(this.apex.read(answer, { texts: 1 }))
      : (held ?? { answers: {}, isSaved: false });
    // What was saved in the meantime is newer.
    if (user !== this.stores.user || held !== this.forms().get(id)) return;
    this.keep(id, form);
    this.inDoubt.delete(id);
    this.forgetHeld(id);
  }

  /** What the org has as well is not waiting to be saved, as long as that is known. */
  private forgetHeld(id: string): void {
    const form = this.forms().get(id);
    if (!form || this.inDoubt.has(id)) return;
    const unchanged = Object.entries(this.typed.of(id)).filter(
      ([name, value]) => (value ?? '') === (form.answers[name as keyof T] ?? ''),
    );
    this.typed.forget(id, Object.fromEntries(unchanged) as Partial<T>);
  }

  /** From now on the org has a report of the visit. */
  private noteSaved(id: string): void {
    const form = this.forms().get(id);
    if (form) this.keep(id, { ...form, isSaved: true });
  }

  private keep(id: string, form: HeldForm<T> | undefined): void {
    this.forms.update((forms) => new Map(forms).set(id, form));
  }
}
