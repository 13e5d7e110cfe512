import { inject, Injectable } from '@angular/core';
import type { VisitIds } from '../../models/event';
import type { SincroRecord, PendingDraft } from '../../models/pending-change';
import { isLocalId } from '../utils/local-id';
import { isRefusal, isSessionOver } from '../utils/messages';
import { soqlText } from '../utils/soql-text';
import { EventDataService } from './event-data.service';
import { isAlive, RecordStore, type StoredRecord } from './record-store';

/** Fields with which a record refers to its visit. */
export interface VisitReference {
  Name: string;
  /** Local ID of the visit. Only objectives and results have this field. */
  Velmo_fld_idVisita__c?: string;
}

/**
 * Base class of the stores for records that belong to a visit. The field `Name` of such a record contains the
 * ID of its visit.
 */
@Injectable()
export abstract class VisitRecordStore<
  T extends StoredRecord & VisitReference,
> extends RecordStore<T> {
  /** Name of this kind of record in the list of pending changes. */
  protected abstract readonly label: string;

  protected readonly events = inject(EventDataService);

  ofVisit(id: string): T[] {
    return this.findBy('Name', id).filter(isAlive);
  }

  /**
   * Updates the records of a visit in this store with those in the org, and removes those that colleagues have
   * deleted. Changes nothing if the user's profile can't read them.
   */
  async refreshForVisit({ Id, Velmo_fld_idVelmo__c }: VisitIds): Promise<void> {
    const visitIds = [Id, Velmo_fld_idVelmo__c].filter(Boolean);
    const storedIds = visitIds
      .flatMap((visitId) => this.ofVisit(visitId))
      .map((record) => record.Id!)
      .filter((id) => !isLocalId(id));
    const fields = Object.keys(this.http.cleanObj(this.create()));
    const soql = `SELECT ${fields.join(', ')} FROM ${this.apiName} WHERE Name IN (${visitIds.map(soqlText).join(', ')})`;
    const rows = await this.refreshSome(this.http.getAll(soql)).catch((error: unknown) => {
      if (!isRefusal(error) || isSessionOver(error)) throw error;
      console.error(error);
    });
    if (!rows) return;
    const orgIds = rows.map((row) => row['Id'] as string);
    for (const id of storedIds.filter((storedId) => !orgIds.includes(storedId))) {
      this.noteDeleted(this.find(id)!);
      this.stores.forgetRecord(id);
    }
  }

  /**
   * Discards unsaved changes to the records of a visit that was closed or deleted. If it was deleted, also
   * deletes its records on the tablet.
   */
  override forgetRecord(id: string): void {
    super.forgetRecord(id);
    const visit = this.events.getEventById(id);
    if (!visit) return;
    // Records that were created together with the visit may still refer to it by its local ID.
    for (const record of [...this.ofVisit(id), ...this.ofVisit(visit.Velmo_fld_idVelmo__c)]) {
      if (!isAlive(visit)) this.noteDeleted(record);
      this.stores.forgetRecord(record.Id!);
    }
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows(this.label, (record) => this.visitName(record));
  }

  /** Describes an unsaved draft about a visit for the list of pending changes. */
  describeDraft(visitId: string, record?: T): PendingDraft {
    const id = record?.Id ?? undefined;
    return {
      id,
      object: this.label,
      name: this.visitName(record ?? { Name: visitId }),
      isNew: !id,
    };
  }

  protected visitName({ Name }: VisitReference): string {
    return this.events.subjectOf(this.events.getEventById(Name));
  }
}
