import { inject, signal } from '@angular/core';
import { pendingRow, type SincroRecord, type PendingDraft } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/**
 * Drafts that consist of single values, such as the changed fields of a record, by the ID of the record. A
 * draft is kept until the org has accepted it.
 */
export class EditDrafts<T extends object> {
  protected readonly drafts = signal<ReadonlyMap<string, Partial<T>>>(new Map());
  /** Time at which each draft was started, in the tablet's time zone, by the ID of the record. */
  private readonly creationTimes = new Map<string, string>();
  private readonly dates = inject(DateUtilsService);

  /**
   * Describes a draft for the list of pending changes, or returns undefined to leave the draft out of the
   * list. Without this function, no draft is listed, which is right for values that are only kept during a
   * save.
   */
  protected describe?: (id: string, draft: Partial<T>) => PendingDraft | undefined;

  constructor() {
    inject(Stores).register(this);
  }

  /**
   * Sets the function that describes drafts for the list of pending changes. Returns this object, so that the
   * call can directly follow the constructor.
   */
  describedBy(describe: (id: string, draft: Partial<T>) => PendingDraft | undefined): this {
    this.describe = describe;
    return this;
  }

  clear(): void {
    this.drafts.set(new Map());
    this.creationTimes.clear();
  }

  getUnsavedInput(): SincroRecord[] {
    return [...this.drafts()].flatMap(([id, draft]) => {
      const pendingDraft = this.describe?.(id, draft);
      return pendingDraft ? [pendingRow(pendingDraft, this.creationTimes.get(id)!)] : [];
    });
  }

  has(id: string): boolean {
    return this.drafts().has(id);
  }

  of(id: string): Partial<T> {
    return this.drafts().get(id) ?? {};
  }

  update(id: string, values: Partial<T>): void {
    this.setDraft(id, { ...this.of(id), ...values });
  }

  /**
   * Removes fields from the draft if they still have the given values. Keeps fields for which the user has
   * entered a newer value.
   */
  forget(id: string, values: Partial<T> = this.of(id)): void {
    const remaining = Object.entries(this.of(id)).filter(
      ([name, value]) => values[name as keyof T] !== value,
    );
    this.setDraft(id, Object.fromEntries(remaining) as Partial<T>);
  }

  forgetRecord(id: string): void {
    this.forget(id);
  }

  private setDraft(id: string, draft: Partial<T>): void {
    if (!Object.keys(draft).length) this.creationTimes.delete(id);
    else if (!this.creationTimes.has(id))
      this.creationTimes.set(id, this.dates.formatCreatedDated());
    this.drafts.update((drafts) => {
      const newDrafts = new Map(drafts);
      if (Object.keys(draft).length) newDrafts.set(id, draft);
      else newDrafts.delete(id);
      return newDrafts;
    });
  }
}
