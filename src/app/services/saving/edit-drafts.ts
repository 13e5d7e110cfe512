import { inject, signal } from '@angular/core';
import { pendingRow, type SincroRecord, type PendingDraft } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/** Unsaved user input, by record ID. Kept until the org has accepted it. */
export class EditDrafts<T extends object> {
  protected readonly drafts = signal<ReadonlyMap<string, Partial<T>>>(new Map());
  private readonly sending = new Map<string, { draft: Partial<T>; accepted: Promise<boolean> }>();
  /** Local creation time of each draft. */
  private readonly since = new Map<string, string>();
  private readonly dates = inject(DateUtilsService);

  /**
   * Describes a draft for the list of pending changes, or returns undefined to leave it out. If this function
   * is missing, no draft is listed, which is right for values that are only kept during a save.
   */
  protected describe?: (id: string, draft: Partial<T>) => PendingDraft | undefined;

  constructor() {
    inject(Stores).register(this);
  }

  /** Sets `describe` for drafts that have no subclass of their own. */
  describedBy(describe: (id: string, draft: Partial<T>) => PendingDraft | undefined): this {
    this.describe = describe;
    return this;
  }

  clear(): void {
    this.drafts.set(new Map());
    this.sending.clear();
    this.since.clear();
  }

  getUnsavedInput(): SincroRecord[] {
    return [...this.drafts()].flatMap(([id, draft]) => {
      const waiting = this.describe?.(id, draft);
      return waiting ? [pendingRow(waiting, this.since.get(id)!)] : [];
    });
  }

  has(id: string): boolean {
    return this.drafts().has(id);
  }

  of(id: string): Partial<T> {
    return this.drafts().get(id) ?? {};
  }

  note(id: string, values: Partial<T>): void {
    this.keep(id, { ...this.of(id), ...values });
  }

  /**
   * Sends the draft, and removes it if the org accepts it. A second call with the same draft reuses the
   * running request.
   */
  async save(id: string, send: (draft: Partial<T>) => Promise<boolean>): Promise<boolean> {
    const draft = this.drafts().get(id);
    if (!draft) return true;
    let sending = this.sending.get(id);
    if (sending?.draft !== draft) {
      sending = { draft, accepted: send(draft) };
      this.sending.set(id, sending);
    }
    const accepted = await sending.accepted;
    if (this.sending.get(id) === sending) this.sending.delete(id);
    if (accepted) this.forget(id, draft);
    return accepted;
  }

  /** Removes these values from the draft. Fields that the user has changed since then stay. */
  forget(id: string, values: Partial<T> = this.of(id)): void {
    const left = Object.entries(this.of(id)).filter(
      ([name, value]) => values[name as keyof T] !== value,
    );
    this.keep(id, Object.fromEntries(left) as Partial<T>);
  }

  forgetRecord(id: string): void {
    this.forget(id);
  }

  private keep(id: string, draft: Partial<T>): void {
    if (!Object.keys(draft).length) this.since.delete(id);
    else if (!this.since.has(id)) this.since.set(id, this.dates.formatCreatedDated());
    this.drafts.update((drafts) => {
      const others = new Map(drafts);
      if (Object.keys(draft).length) others.set(id, draft);
      else others.delete(id);
      return others;
    });
  }
}
