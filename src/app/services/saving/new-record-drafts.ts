import { inject, signal } from '@angular/core';
import { pendingRow, type SincroRecord, type PendingDraft } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/**
 * Drafts of new records, kept until the org has accepted them. A retry has to send the same draft, because
 * the org may have created the record although its response was lost.
 */
export class NewRecordDrafts<T> {
  protected readonly records = new Map<string, T>();
  /** Local creation time of each draft. */
  private readonly creationTimes = new Map<string, string>();
  /** Changes when a draft ends, so that the list of pending changes refreshes. */
  private readonly endedDraftCount = signal(0);
  private readonly dates = inject(DateUtilsService);

  /**
   * Describes a draft for the list of pending changes. Returns undefined while the user has entered nothing.
   */
  protected describe?: (record: T, key: string) => PendingDraft | undefined;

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
      const pendingDraft = this.describe?.(record, key);
      return pendingDraft ? [pendingRow(pendingDraft, this.creationTimes.get(key)!)] : [];
    });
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
