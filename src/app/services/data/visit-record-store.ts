import { inject, Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';
import type { Row } from '../../models/record';
import { soqlText } from '../utils/soql-text';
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

  /**
   * The org's id of a new record that it has made although its answer was lost. Most of these objects have no key
   * of the application's own: the record is the one that the tablet does not know and that holds all that was sent.
   */
  async findSent(sent: Row): Promise<string | undefined> {
    const fields = sent['Velmo_fld_idVelmo__c'] ? ['Velmo_fld_idVelmo__c'] : Object.keys(sent);
    const rows = await this.http.getAll<Record<string, string | null>>(
      `SELECT Id, ${fields.join(', ')} FROM ${this.apiName} WHERE Name = ${soqlText(sent['Name'] as string)}`,
    );
    // The org drops blanks around a text.
    const plain = (value: unknown) => String(value ?? '').trim();
    const isSent = (row: Row) => fields.every((field) => plain(row[field]) === plain(sent[field]));
    return rows.find((row) => !this.find(row['Id']!) && isSent(row))?.['Id'] ?? undefined;
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows(this.label, ({ Name }) => this.visitName(Name));
  }

  protected visitName(id: string): string {
    return this.events.getEventById(id)?.Subject ?? '';
  }
}
