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
 * In-memory store of one object's records, such as all contacts, in the order of their download. Screens read
 * the stored records and save changes through `SavingService`, which sends them to the org and then updates
 * the store. The store itself sends nothing.
 *
 * Signals and templates that search for records are updated after every change, see `lookup`. Each subclass
 * gives the general search functions more specific names: `readonly getContacts = this.list`.
 */
@Injectable()
export abstract class RecordStore<T extends StoredRecord> {
  /** Name of the object in the org, such as "Contact". */
  abstract readonly apiName: string;
  protected abstract readonly type: {
    new (row?: Row): T;
    readonly fieldNames: readonly PropertyKey[];
  };

  protected readonly dates = inject(DateUtilsService);
  protected readonly downloads = inject(DownloadsService);
  protected readonly http = inject(HttpService);
  protected readonly stores = inject(Stores);
  private records: T[] = [];
  /**
   * Indexes for quick searches, one for each field by which records were searched. An index contains, for
   * example, all contacts of each account.
   */
  private readonly indexes = new Map<keyof T, Map<unknown, T[]>>();
  private readonly deletedIds = new Set<string | null | undefined>();
  /**
   * Number of changes in this store. Every search reads this signal, so that signals and templates with
   * search results are updated after a change.
   */
  private readonly changeCount = signal(0);
  /**
   * Refreshes in progress, oldest first. Each refresh is represented by the set of records that were saved
   * since its start.
   */
  private readonly runningRefreshes = new Set<Set<T>>();

  constructor() {
    this.stores.register(this);
  }

  /** Replaces all records in the store. */
  set(rows: Row[]): void {
    this.clear();
    this.append(rows);
  }

  /** Adds records that come from the org. */
  append(rows: Row[]): void {
    for (const row of rows) this.records.push(new this.type(row));
    this.resetLookups();
  }

  /** Adds records that come from the org, and updates those that are already in the store. */
  merge(rows: Row[]): void {
    const newRows = rows.filter((row) => {
      const stored = this.find(row['Id'] as string);
      if (stored) this.noteUpdated(stored, this.http.cleanObj(new this.type(row)));
      return !stored;
    });
    this.append(newRows);
    // Refreshes that started earlier may bring older values.
    for (const row of newRows) this.noteSaved(this.find(row['Id'] as string)!);
  }

  /** Removes all records, and ignores the responses of running refreshes. */
  clear(): void {
    this.records = [];
    this.deletedIds.clear();
    this.runningRefreshes.clear();
    this.resetLookups();
  }

  /** Returns all records, except those deleted on the tablet. */
  list(): T[] {
    this.changeCount();
    return this.records.filter(isAlive);
  }

  /** Returns the record with this ID, even if it was deleted. */
  find(id: string): T | undefined {
    return this.findBy('Id', id)[0];
  }

  findAlive(id: string): T | undefined {
    return this.findBy('Id', id).find(isAlive);
  }

  /** Creates a record with a local ID. It becomes part of the store when it is saved. */
  create(): T {
    const record = new this.type();
    record.attributes = { type: this.apiName };
    record.Id = generateLocalId();
    return this.markPending(record, { __locally_created__: true });
  }

  /** Adds a record that the org has created, or replaces the stored one with the same ID. */
  noteCreated(record: T): void {
    Object.assign(record, notPending, { __locally_deleted__: false });
    // The store may already contain the new record, if it was refreshed after the org had created the record.
    const isSame = (stored: T) => stored === record || stored.Id === record.Id;
    const existingIndex = this.records.findIndex(isSame);
    if (existingIndex < 0) {
      this.records.push(record);
      for (const [field, index] of this.indexes) addToGroup(index, record[field], record);
    } else {
      this.records = this.records.filter(
        (stored, index) => index === existingIndex || !isSame(stored),
      );
      this.records[existingIndex] = record;
      this.indexes.clear();
    }
    this.noteSaved(record);
  }

  /** Updates a record with new values after the org has accepted them. */
  noteUpdated(record: T, values: Partial<T>): void {
    for (const field of Object.keys(values) as (keyof T)[])
      if (record[field] !== values[field]) this.indexes.delete(field);
    Object.assign(record, values);
    this.noteSaved(record);
  }

  /**
   * Shows new values before the org has accepted them. Returns a function that shows the previous values again,
   * for the case that the org does not accept the new ones.
   */
  anticipate(record: T, values: Partial<T>): () => void {
    const names = Object.keys(values) as (keyof T)[];
    const previous = Object.fromEntries(names.map((name) => [name, record[name]])) as Partial<T>;
    this.noteUpdated(record, values);
    return () => {
      const isCurrent = names.every((name) => record[name] === values[name]);
      if (isCurrent && this.records.includes(record)) this.noteUpdated(record, previous);
    };
  }

  /**
   * Marks a record as deleted after the org has deleted it. It stays in the store, so that a refresh that
   * started earlier doesn't bring it back.
   */
  noteDeleted(record: T): void {
    Object.assign(record, notPending, { __locally_deleted__: true });
    this.deletedIds.add(record.Id);
    this.noteSaved(record);
  }

  /**
   * Whether the record was deleted by the user, or by a colleague as far as the tablet knows. A record that is
   * missing in the store is not necessarily deleted: it may not belong to the user any more.
   */
  wasDeleted(id: string): boolean {
    return !this.findAlive(id) && this.deletedIds.has(id);
  }

  /** Marks a record as pending, because the org has rejected its deletion or a change of these fields. */
  noteRefused(record: T, operation: 'update' | 'deletion', fields: string[] = []): void {
    const refusedFields = [...new Set([...(record.__rejected_fields__ ?? []), ...fields])];
    this.markPending(record, {
      __locally_updated__: operation === 'update',
      __rejected_fields__: refusedFields,
    });
    this.noteSaved(record);
  }

  /**
   * Forgets that the org has rejected a deletion, or changes of these fields. The record is then no longer
   * pending, unless changes of other fields were rejected too.
   */
  forgetRefused(record: T, fields: string[] = record.__rejected_fields__ ?? []): void {
    const otherFields = (record.__rejected_fields__ ?? []).filter((name) => !fields.includes(name));
    if (otherFields.length) record.__rejected_fields__ = otherFields;
    else Object.assign(record, notPending);
    this.noteSaved(record);
  }

  /** Forgets all rejected changes of the record. */
  forgetRecord(id: string): void {
    const record = this.findAlive(id);
    if (record?.__local__) this.forgetRefused(record);
  }

  /** Removes a new record that the org has rejected. */
  remove(record: T): void {
    if (!this.records.includes(record)) return;
    this.records = this.records.filter((stored) => stored !== record);
    this.resetLookups();
  }

  /**
   * Refreshes the records with the query of the sign-in download. Records that are saved during the refresh
   * keep their new values. The response is ignored if a later refresh has finished first.
   *
   * If the request fails, the store keeps its current records and the call rejects. If the response is empty,
   * the store also keeps them, unless `mayBeEmpty` is true. `name` is the name of the store in
   * `DownloadsService`, which then regards the store as complete.
   */
  protected async refreshRecords(name: StoreName, soql: string, mayBeEmpty = true): Promise<void> {
    const savedRecords = new Set<T>();
    this.runningRefreshes.add(savedRecords);
    try {
      await this.stores.duplicateCleanup;
      const rows = await this.http.getAll(soql);
      if (!this.runningRefreshes.has(savedRecords)) return;
      this.downloads.markComplete(name);
      if (!rows.length && !mayBeEmpty) return;
      this.endRefreshesUpTo(savedRecords);
      // Keep records that are being saved, and new ones that the org doesn't have yet.
      const unsavedRecords = this.records.filter(
        (record) => isLocalId(record.Id) || this.stores.isBeingSaved(record),
      );
      const keptRecords = new Map(
        [...unsavedRecords, ...savedRecords].map((record) => [record.Id, record]),
      );
      this.records = rows.map((row) => {
        const id = row['Id'] as string;
        const record = keptRecords.get(id) ?? new this.type(row);
        keptRecords.delete(id);
        return record;
      });
      this.records.push(...keptRecords.values());
      this.resetLookups();
    } finally {
      this.runningRefreshes.delete(savedRecords);
    }
  }

  /**
   * Downloads a record again, because colleagues may have changed it since the sign-in. Call this each time a form
   * with long texts appears, so that users don't replace a colleague's text with an older one. Only works for records
   * whose fields have the same names as in the org.
   */
  async refreshRecord(id: string): Promise<void> {
    const fields = this.type.fieldNames.map(String);
    const request = this.http.getRecord(this.apiName, id, fields);
    await this.refreshSome(request.then((row) => (row ? [row] : [])));
  }

  /**
   * Adds the records of a running query to the store, or updates them there. Records that are saved during the
   * query keep their new values. Returns the rows, or undefined if they are outdated because all records were
   * refreshed in the meantime.
   */
  async refreshSome(query: Promise<Row[]>): Promise<Row[] | undefined> {
    const savedRecords = new Set<T>();
    this.runningRefreshes.add(savedRecords);
    try {
      const rows = await query;
      if (!this.runningRefreshes.has(savedRecords)) return undefined;
      const isSaved = (row: Row) => {
        const stored = this.find(row['Id'] as string);
        return !!stored && (savedRecords.has(stored) || this.stores.isBeingSaved(stored));
      };
      this.merge(rows.filter((row) => !isSaved(row)));
      return rows;
    } finally {
      this.runningRefreshes.delete(savedRecords);
    }
  }

  /**
   * Returns the records that have this value in a field, including deleted records. Uses an index, so it is
   * fast in large stores. Returns nothing for an empty value: contacts without an account, for example, don't
   * belong together.
   */
  protected findBy<Field extends keyof T>(field: Field, value: T[Field]): readonly T[] {
    this.changeCount();
    if (!value) return [];
    let index = this.indexes.get(field);
    if (!index) {
      index = groupBy(this.records, field);
      this.indexes.set(field, index);
    }
    return index.get(value) ?? [];
  }

  /** Returns a row for each record with a rejected change, for the list of pending changes. */
  protected pendingRows(object: string, nameOf: (record: T) => string): SincroRecord[] {
    this.changeCount();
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

  private resetLookups(): void {
    this.indexes.clear();
    this.changeCount.update((count) => count + 1);
  }

  private noteSaved(record: T): void {
    for (const savedRecords of this.runningRefreshes) savedRecords.add(record);
    this.changeCount.update((count) => count + 1);
  }

  private endRefreshesUpTo(last: Set<T>): void {
    for (const refresh of this.runningRefreshes) {
      this.runningRefreshes.delete(refresh);
      if (refresh === last) return;
    }
  }

  private markPending(record: T, flags: Partial<SmartStore>): T {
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
  __rejected_fields__: undefined,
};

export const isAlive = (record: SmartStore) => !record.__locally_deleted__;

function operationOf({ __locally_created__, __locally_updated__ }: SmartStore): string {
  if (__locally_created__) return sincroOperation.Create;
  return __locally_updated__ ? sincroOperation.Update : sincroOperation.Delete;
}
