import { inject, Injectable } from '@angular/core';
import { sincroOperation, sincroStatus, type SincroRecord } from '../../models/pending-change';
import type { Row, SmartStore } from '../../models/record';
import { DateUtilsService } from '../utils/date-utils.service';
import { addToGroup, groupBy } from '../utils/lists';
import { generateLocalId } from '../utils/local-id';
import { Stores } from './stores';

export type StoredRecord = SmartStore & { Id?: string | null };

/**
 * Holds the records of one object in memory, in the order in which they came. Screens get the stored
 * records themselves and may change them in place; every change is then told to the store, which
 * flags the record as changed on the tablet.
 *
 * A store gives these operations the names that its screens know: `readonly getContacts = this.list`.
 */
@Injectable()
export abstract class RecordStore<T extends StoredRecord> {
  /** Name of the object in the org. */
  abstract readonly apiName: string;
  protected abstract readonly type: new (row?: Row) => T;

  protected readonly dates = inject(DateUtilsService);
  private records: T[] = [];
  /** For each field that is looked up by, the records of each of its values. */
  private readonly indexes = new Map<keyof T, Map<unknown, T[]>>();

  constructor() {
    inject(Stores).register(this);
  }

  /** Replaces the whole content by one record for each row. */
  set(rows: Row[]): void {
    this.clear();
    this.append(rows);
  }

  /** Adds records that the org already has. */
  append(rows: Row[]): void {
    for (const row of rows) this.records.push(new this.type(row));
    this.indexes.clear();
  }

  clear(): void {
    this.records = [];
    this.indexes.clear();
  }

  /** The records that were not deleted on the tablet. */
  list(): T[] {
    return this.records.filter(isAlive);
  }

  /** Finds deleted records too. */
  find(id: string): T | undefined {
    return this.by('Id', id)[0];
  }

  findAlive(id: string): T | undefined {
    return this.by('Id', id).find(isAlive);
  }

  /** A new record with a local id. It is not in the store yet. */
  create(): T {
    const record = new this.type();
    record.attributes = { type: this.apiName };
    record.Id = generateLocalId();
    return this.flag(record, { __locally_created__: true });
  }

  /** Takes a record made on the tablet. */
  add(record: T): void {
    this.flag(record, {
      __locally_created__: true,
      __locally_updated__: false,
      __locally_deleted__: false,
    });
    this.records.push(record);
    for (const [field, index] of this.indexes) addToGroup(index, record[field], record);
  }

  /** Puts the record in the place of the one with its id. Without such a one nothing changes. */
  modify(record: T): T | undefined {
    const stored = record.Id && this.find(record.Id);
    if (!stored) return undefined;
    if (record !== stored) this.records[this.records.indexOf(stored)] = record;
    for (const [field, index] of this.indexes) {
      const neighbours = index.get(record[field]);
      const place = neighbours?.indexOf(stored) ?? -1;
      if (place >= 0) neighbours![place] = record;
      // The field has another value now: the index is made again when it is needed.
      else this.indexes.delete(field);
    }
    return this.flag(record, { __locally_updated__: true });
  }

  /** Marks the record as deleted; it stays in the store for the list of pending changes. */
  delete(id: string): void {
    for (const record of this.by('Id', id)) this.flag(record, { __locally_deleted__: true });
  }

  /** Takes what the org holds now, and keeps the records that it does not have yet. */
  protected renew(rows: Row[]): void {
    const unsent = this.records.filter(({ Id }) => Id?.startsWith('local'));
    this.set(rows);
    this.records.push(...unsent);
  }

  /**
   * The records whose field holds that value, deleted ones included, in one step whatever the size
   * of the store. An empty value finds nothing: two records without a key do not belong together.
   */
  protected by<Field extends keyof T>(field: Field, value: T[Field]): readonly T[] {
    if (!value) return [];
    let index = this.indexes.get(field);
    if (!index) {
      index = groupBy(this.records, field);
      this.indexes.set(field, index);
    }
    return index.get(value) ?? [];
  }

  /** A row for each record changed on the tablet, deleted ones included. */
  protected pendingRows(object: string, nameOf: (record: T) => string): SincroRecord[] {
    return this.records
      .filter(({ __local__ }) => __local__)
      .map((record) => ({
        object,
        name: nameOf(record),
        operation: operationOf(record),
        status: sincroStatus.Pending,
        fechaCreacion: record.fechaCreacion ?? '',
      }));
  }

  private flag(record: T, flags: Partial<SmartStore>): T {
    return Object.assign(record, flags, {
      __local__: true,
      fechaCreacion: this.dates.formatCreatedDated(),
    });
  }
}

export const isAlive = (record: SmartStore) => !record.__locally_deleted__;

function operationOf({ __locally_created__, __locally_updated__ }: SmartStore): string {
  if (__locally_created__) return sincroOperation.Create;
  return __locally_updated__ ? sincroOperation.Update : sincroOperation.Delete;
}
