import { inject, signal } from '@angular/core';
import { pendingRow, type SincroRecord, type PendingDraft } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/**
 * Objects that forms edit, such as new records or copies of existing ones, until the org has accepted them.
 * Each has a key, for example the ID of the account that a new record belongs to. For a retry, pass the same
 * object to `SavingService`: if only the response was lost, the service finds the created record instead of
 * creating it again.
 */
export class NewRecordDrafts<T> {
  protected readonly records = new Map<string, T>();
  /** Time at which each draft was started, in the tablet's time zone, by the key of the draft. */
  private readonly creationTimes = new Map<string, string>();
  /**
   * Number of drafts that were saved or discarded. The list of pending changes refreshes when it increases.
   */
  private readonly endedDraftCount = signal(0);
  private readonly dates = inject(DateUtilsService);

  /**
   * Describes a draft for the list of pending changes. Returns undefined while the user has entered nothing.
   */
  protected describe?: (key: string, record: T) => PendingDraft | undefined;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.records.clear();
    this.creationTimes.clear();
  }

  getUnsavedInput(): SincroRecord[] {
    this.endedDraftCount();
    return [...this.records].flatMap(([key, record]) => {
      const pendingDraft = this.describe?.(key, record);
      return pendingDraft ? [pendingRow(pendingDraft, this.creationTimes.get(key)!)] : [];
    });
  }

  find(key: string): T | undefined {
    return this.records.get(key);
  }

  of(key: string, create: () => T): T {
    if (!this.records.has(key)) {
      this.records.set(key, create());
      this.creationTimes.set(key, this.dates.formatCreatedDated());
    }
    return this.records.get(key)!;
  }

  forgetRecord(id: string): void {
    if (this.records.has(id)) this.end(id);
  }

  end(key: string): void {
    this.records.delete(key);
    this.creationTimes.delete(key);
    this.endedDraftCount.update((count) => count + 1);
  }
}
