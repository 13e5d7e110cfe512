import { inject, signal } from '@angular/core';
import { waitingRow, type SincroRecord, type Waiting } from '../../models/pending-change';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';

/** New records that the org has not accepted yet: where an answer was lost, the same one has to go again. */
export class Begun<T> {
  protected readonly records = new Map<string, T>();
  /** Local time at which each was begun. */
  private readonly since = new Map<string, string>();
  /** What waits is listed anew then. Whoever begins one is on another page. */
  private readonly ended = signal(0);
  private readonly dates = inject(DateUtilsService);

  /** Names one in the list of what waits, or gives nothing while the user has written nothing. */
  protected describe?: (record: T, key: string) => Waiting | undefined;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.records.clear();
    this.since.clear();
  }

  getWaiting(): SincroRecord[] {
    this.ended();
    return [...this.records].flatMap(([key, record]) => {
      const waiting = this.describe?.(record, key);
      return waiting ? [waitingRow(waiting, this.since.get(key)!)] : [];
    });
  }

  of(key: string, make: () => T): T {
    if (!this.records.has(key)) {
      this.records.set(key, make());
      this.since.set(key, this.dates.formatCreatedDated());
    }
    return this.records.get(key)!;
  }

  noteGone(id: string): void {
    if (this.records.has(id)) this.end(id);
  }

  end(key: string): void {
    this.records.delete(key);
    this.since.delete(key);
    this.ended.update((count) => count + 1);
  }
}
