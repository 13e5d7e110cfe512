import { inject, Injectable, signal } from '@angular/core';
import type { StoreName } from '../../constants/store-names';
import { sincroOperation, sincroStatus, type SincroRecord } from '../../models/pending-change';
import type { Row, SmartStore } from '../../models/record';
import { DownloadsService } from '../org/downloads.service';
import { HttpService } from '../org/http.service';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';
import { addToGroup, groupBy } from '../utils/lists';
import { generateLocalId, isLocalId } from '../utils/local-id';

export type StoredRecord = SmartStore & { Id?: string | null };

/**
 * Holds the records of one object in memory, in the order in which they came. Screens get the stored
 * records themselves, and save through `SavingService`: it asks the org first, and then notes here what
 * was saved. Nothing in this class sends anything.
 *
 * A `computed` or a template that looks something up notices every change, see `lookup`. A store gives the
 * lookups the names that its screens know: `readonly getContacts = this.list`.
 */
@Injectable()
export abstract class RecordStore<T extends StoredRecord> {
  /** Name of the object in the org. */
  abstract readonly apiName: string;
  protected abstract readonly type: new (row?: Row) => T;

  protected readonly dates = inject(DateUtilsService);
  protected readonly downloads = inject(DownloadsService);
  protected readonly http = inject(HttpService);
  protected readonly stores = inject(Stores);
  private records: T[] = [];
  /** For each field that is looked up by, the records of each of its values. */
  private readonly indexes = new Map<keyof T, Map<unknown, T[]>>();
  /** Every lookup reads it, and every change writes it. */
  private readonly changes = signal(0);
  /** The reads that are under way, in the order of their start, each with what was saved since. */
  private readonly reads = new Set<Set<T>>();

  constructor() {
    this.stores.register(this);
  }

  /** Replaces the whole content by one record for each row. */
  set(rows: Row[]): void {
    this.clear();
    this.append(rows);
  }

  /** Adds records that the org already has. */
  append(rows: Row[]): void {
    for (const row of rows) this.records.push(new this.type(row));
    this.changed();
  }

  /** What is being read for the former user does not come any more. */
  clear(): void {
    this.records = [];
    this.reads.clear();
    this.changed();
  }

  /** The records that were not deleted on the tablet. */
  list(): T[] {
    this.changes();
    return this.records.filter(isAlive);
  }

  /** Finds deleted records too. */
  find(id: string): T | undefined {
    return this.by('Id', id)[0];
  }

  findAlive(id: string): T | undefined {
    return this.by('Id', id).find(isAlive);
  }

  /** A new record with a local id. It is not in the store before it was saved. */
  create(): T {
    const record = new this.type();
    record.attributes = { type: this.apiName };
    record.Id = generateLocalId();
    return this.flag(record, { __locally_created__: true });
  }

  /** The org has created the record, which may stand here already. */
  noteCreated(record: T): void {
    Object.assign(record, notPending, { __locally_deleted__: false });
    // A list that was read meanwhile can have brought the same record.
    const twin = this.records.findIndex((one) => one === record || one.Id === record.Id);
    if (twin < 0) {
      this.records.push(record);
      for (const [field, index] of this.indexes) addToGroup(index, record[field], record);
    } else {
      this.records[twin] = record;
      this.indexes.clear();
    }
    this.noteSaved(record);
  }

  /** The org has accepted these values. */
  noteUpdated(record: T, values: Partial<T>): void {
    for (const field of Object.keys(values) as (keyof T)[])
      if (record[field] !== values[field]) this.indexes.delete(field);
    Object.assign(record, values);
    this.noteSaved(record);
  }

  /** The record is gone in the org. It stays here, so that a list that was asked for before does not bring it back. */
  noteDeleted(record: T): void {
    Object.assign(record, notPending, { __locally_deleted__: true });
    this.noteSaved(record);
  }

  /** What the org has refused of a stored record, or nothing any more. */
  noteRefused(record: T, refused?: 'update' | 'deletion'): void {
    if (refused) this.flag(record, { __locally_updated__: refused === 'update' });
    else Object.assign(record, notPending);
    this.noteSaved(record);
  }

  /** The org has refused the new record. */
  remove(record: T): void {
    if (!this.records.includes(record)) return;
    this.records = this.records.filter((one) => one !== record);
    this.changed();
  }

  /**
   * Reads the records again, with the query of the download. What is saved meanwhile wins over the answer. An
   * answer for a user who has left, or one that a later read has overtaken, is dropped. A read that fails, fails
   * here and leaves the store as it was; one that finds nothing does so too where `mayBeEmpty` is false. `name` is that
   * of the store, which is not missing any more.
   */
  protected async reread(name: StoreName, soql: string, mayBeEmpty = true): Promise<void> {
    const saved = new Set<T>();
    this.reads.add(saved);
    try {
      await this.stores.twinsRemoved;
      const rows = await this.http.getAll(soql);
      if (!this.reads.has(saved)) return;
      this.downloads.noteRead(name);
      if (!rows.length && !mayBeEmpty) return;
      this.endReadsUpTo(saved);
      // Those without an id of the org's are on their way there.
      const unfinished = this.records.filter(
        (one) => isLocalId(one.Id) || this.stores.inSaving.has(one),
      );
      const kept = new Map([...unfinished, ...saved].map((one) => [one.Id, one]));
      this.records = rows.map((row) => {
        const id = row['Id'] as string;
        const record = kept.get(id) ?? new this.type(row);
        kept.delete(id);
        return record;
      });
      this.records.push(...kept.values());
      this.changed();
    } finally {
      this.reads.delete(saved);
    }
  }

  /**
   * The records whose field holds that value, deleted ones included, in one step whatever the size
   * of the store. An empty value finds nothing: two records without a key do not belong together.
   */
  protected by<Field extends keyof T>(field: Field, value: T[Field]): readonly T[] {
    this.changes();
    if (!value) return [];
    let index = this.indexes.get(field);
    if (!index) {
      index = groupBy(this.records, field);
      this.indexes.set(field, index);
    }
    return index.get(value) ?? [];
  }

  /** A row for each record of which the org has refused something. */
  protected pendingRows(object: string, nameOf: (record: T) => string): SincroRecord[] {
    this.changes();
    return this.records
      .filter(({ __local__ }) => __local__)
      .map((record) => ({
        id: record.Id ?? undefined,
        object,
        name: nameOf(record),
        operation: operationOf(record),
        status: sincroStatus.Pending,
        fechaCreacion: record.fechaCreacion ?? '',
      }));
  }

  private changed(): void {
    this.indexes.clear();
    this.changes.update((count) => count + 1);
  }

  private noteSaved(record: T): void {
    for (const saved of this.reads) saved.add(record);
    this.changes.update((count) => count + 1);
  }

  private endReadsUpTo(last: Set<T>): void {
    for (const read of this.reads) {
      this.reads.delete(read);
      if (read === last) return;
    }
  }

  private flag(record: T, flags: Partial<SmartStore>): T {
    return Object.assign(record, flags, {
      __local__: true,
      fechaCreacion: this.dates.formatCreatedDated(),
    });
  }
}

const notPending: Partial<SmartStore> = {
  __local__: false,
  __locally_created__: false,
  __locally_updated__: false,
};

export const isAlive = (record: SmartStore) => !record.__locally_deleted__;

function operationOf({ __locally_created__, __locally_updated__ }: SmartStore): string {
  if (__locally_created__) return sincroOperation.Create;
  return __locally_updated__ ? sincroOperation.Update : sincroOperation.Delete;
}
