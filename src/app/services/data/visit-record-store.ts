import { inject, Injectable } from '@angular/core';
import type { SincroRecord, Waiting } from '../../models/pending-change';
import { EventDataService } from './event-data.service';
import { isAlive, RecordStore, type StoredRecord } from './record-store';

/** Holds records that belong to a visit: their `Name` is its `Id`. */
@Injectable()
export abstract class VisitRecordStore<
  T extends StoredRecord & { Name: string },
> extends RecordStore<T> {
  /** What the list of pending changes calls a record. */
  protected abstract readonly label: string;

  protected readonly events = inject(EventDataService);

  ofVisit(id: string): T[] {
    return this.by('Name', id).filter(isAlive);
  }

  /** Deletes the records of a deleted visit from the tablet, with everything that waits to be saved about them. */
  noteGone(visit: string): void {
    const { Velmo_fld_idVelmo__c = '' } = this.events.getEventById(visit) ?? {};
    // Records that were planned together with the visit can have its local id.
    for (const record of [...this.ofVisit(visit), ...this.ofVisit(Velmo_fld_idVelmo__c)]) {
      this.noteDeleted(record);
      this.stores.noteGone(record.Id!);
    }
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows(this.label, ({ Name }) => this.visitName(Name));
  }

  /** Names what is written about a visit and not sent. */
  waitingOf(visit: string, record?: T): Waiting {
    const id = record?.Id ?? undefined;
    return { id, object: this.label, name: this.visitName(visit), isNew: !id };
  }

  protected visitName(id: string): string {
    return this.events.getEventById(id)?.Subject ?? '';
  }
}
