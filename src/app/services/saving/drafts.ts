import { inject, signal } from '@angular/core';
import { waitingRow, type SincroRecord, type Waiting } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/** What the user has written over records, by their ids. It stays here until the org has it. */
export class Drafts<T extends object> {
  protected readonly drafts = signal<ReadonlyMap<string, Partial<T>>>(new Map());
  private readonly sending = new Map<string, { draft: Partial<T>; accepted: Promise<boolean> }>();
  /** Local time at which the user began to write. */
  private readonly since = new Map<string, string>();
  private readonly dates = inject(DateUtilsService);

  /**
   * Names a draft in the list of what waits, or gives nothing where it does not belong there. Without it none does:
   * what is kept for the moment of a save.
   */
  protected describe?: (id: string, draft: Partial<T>) => Waiting | undefined;

  constructor() {
    inject(Stores).register(this);
  }

  /** For drafts without a class of their own. */
  describedBy(describe: (id: string, draft: Partial<T>) => Waiting | undefined): this {
    this.describe = describe;
    return this;
  }

  clear(): void {
    this.drafts.set(new Map());
    this.sending.clear();
    this.since.clear();
  }

  getWaiting(): SincroRecord[] {
    return [...this.drafts()].flatMap(([id, draft]) => {
      const waiting = this.describe?.(id, draft);
      return waiting ? [waitingRow(waiting, this.since.get(id)!)] : [];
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

  /** Asked again while the same draft is on its way, it is not sent twice. */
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

  /** What was written in the meantime stays. */
  forget(id: string, values: Partial<T> = this.of(id)): void {
    const left = Object.entries(this.of(id)).filter(
      ([name, value]) => values[name as keyof T] !== value,
    );
    this.keep(id, Object.fromEntries(left) as Partial<T>);
  }

  noteGone(id: string): void {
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
