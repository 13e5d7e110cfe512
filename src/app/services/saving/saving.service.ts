import { inject, Injectable } from '@angular/core';
import { endCopy, originalOf } from '../../models/record';
import { NotificationsService } from '../screen/notifications.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { isLocalId } from '../utils/local-id';
import { ChangedElsewhere, failedRequestMessage } from '../utils/messages';
import { RecordCreationService } from './record-creation.service';
import { RecordUpdateService, type Identified } from './record-update.service';

interface SavedRecord extends Identified {
  /** Whether the record is pending: it is new, or the org has rejected a change or the deletion. */
  __local__?: boolean;
  __locally_deleted__?: boolean;
}

/** Methods of an in-memory store that `SavingService` needs. */
interface Store<T> {
  readonly apiName: string;
  find(id: string): T | undefined;
  noteCreated(record: T): void;
  noteUpdated(record: T, values: Partial<T>): void;
  noteDeleted(record: T): void;
  noteRefused(record: T, operation: 'update' | 'deletion', fields?: string[]): void;
  forgetRefused(record: T, fields: string[]): void;
  remove(record: T): void;
}

/** In-memory store of the record or, if there is none, the name of the record's object in the org. */
type StoreOrObjectName<T extends SavedRecord> = Store<T> | string;

/**
 * End of the error message "Error en la peticion para …", or a callback that shows the screen's own message.
 */
export type Task = string | ((failure: unknown) => unknown);

interface UpdateOptions<T> {
  /** Whether to send all given fields, even those that the user has not changed. */
  withUnchangedFields?: boolean;
  /**
   * Returns the org's values of fields that are only valid together, such as the start and end of a visit, if
   * `changes` has just downloaded them. Otherwise, `update` downloads them.
   */
  orgValues?: () => Partial<T> | undefined;
}

/**
 * Saves records: first in the org and then, if the org accepts them, in their in-memory store. After a
 * failure, the methods tell the user and return false, and the store keeps its previous values. The caller
 * has to keep the user's input for a retry.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly creation = inject(RecordCreationService);
  private readonly updates = inject(RecordUpdateService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** Latest save of each record. The next save of the same record waits for it. */
  private readonly latestSaves = new WeakMap<object, Promise<boolean>>();
  /**
   * Running and successful deletions, by record ID. Failed deletions are removed, so that they can be
   * retried.
   */
  private readonly deletions = new Map<string, Promise<boolean>>();

  /**
   * Creates the record in the org, gives it the ID from the response and adds it to the in-memory store.
   * Sends exactly the given `fields` or, without `fields`, all fields that have a value.
   *
   * For a retry, pass the same `record` object. If the org has created the record although the response was
   * lost, only the changes since that request are sent.
   */
  create<T extends SavedRecord>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    task: Task,
    fields?: (keyof T)[],
  ): Promise<boolean> {
    const store = storeOf(storeOrName);
    return this.enqueue(record, async () => {
      const isNew = isLocalId(record.Id);
      if (!isNew && !this.creation.wasSent(record))
        throw new Error(`${record.Id} is in the org: it is to be updated`);
      const accepted = await this.attempt(task, async () => {
        if (isNew) {
          record.Id = await this.creation.create(record, objectNameOf(storeOrName), fields);
          const cleanup = this.deleteDuplicates(record, store);
          // Wait until duplicates are deleted. Screens without an in-memory store reload their records from
          // the org after this call, and would show the duplicates.
          if (typeof storeOrName === 'string') await cleanup;
        }
        await this.creation.sendChanges(record, fields);
      });
      if (accepted) {
        endCopy(record);
        store?.noteCreated(record);
      } else if (isNew) store?.remove(record);
      else store?.noteRefused(record, 'update');
      return accepted;
    });
  }

  /**
   * Gives a new record its ID if the org has created it although the response was lost. Returns whether that
   * is the case. Call this if the record seems to conflict with another one of its in-memory store: the other
   * one can be the record itself.
   */
  async assignIdIfCreated<T extends SavedRecord>(store: Store<T>, record: T): Promise<boolean> {
    const id =
      isLocalId(record.Id) && (await this.creation.findCreated(record).catch(() => undefined));
    if (!id) return false;
    record.Id = id;
    void this.deleteDuplicates(record, store);
    return true;
  }

  /** Deletes duplicates of a new record in the org and, if they were already downloaded, on the tablet. */
  private deleteDuplicates<T extends SavedRecord>(
    record: T,
    store: Store<T> | undefined,
  ): Promise<void> {
    return this.creation.deleteDuplicates(record, record.Id!, (id) => {
      const duplicate = store?.find(id);
      if (duplicate) store!.noteDeleted(duplicate);
    });
  }

  /**
   * Updates a record in the org, and then in its in-memory store. Sends only those of the given fields that
   * the user has changed, because old values would overwrite what colleagues have saved since the sign-in.
   * `withUnchangedFields` sends all given fields: use it for values that the application sets by itself.
   *
   * `record` can be the stored record, or a copy that the user has edited. The fields of a copy are compared
   * with the values at the time of copying. If `changes` is a function, it is called after the previous save
   * of the record has ended.
   *
   * If the org rejects the update, the stored record keeps its previous values and is marked as pending.
   *
   * Some fields are only valid together, such as the start and end of a visit. If both the user and a
   * colleague have changed such fields, nothing is sent, and the record and its copy get the colleague's
   * values. If a colleague has deleted the record, it is deleted on the tablet too.
   */
  update<T extends SavedRecord>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    changes: Partial<T> | (() => Partial<T> | Promise<Partial<T>>),
    task: Task,
    { withUnchangedFields = false, orgValues }: UpdateOptions<T> = {},
  ): Promise<boolean> {
    const store = storeOf(storeOrName);
    const storedRecord = store?.find(record.Id ?? '') ?? record;
    const original = originalOf(record);
    // Values that the user has seen when they made the change. An earlier save can replace them while this one
    // waits.
    const seenValues = { ...(original ?? storedRecord) };
    return this.enqueue(storedRecord, async () => {
      const newValues = typeof changes === 'function' ? await changes() : changes;
      const fields = withUnchangedFields
        ? newValues
        : this.updates.changesOf(storedRecord, newValues, original ?? storedRecord);
      let isOutdated = false;
      const send = async () => {
        try {
          if (!withUnchangedFields)
            await this.updates.compareWithOrg(
              objectNameOf(storeOrName),
              storedRecord,
              seenValues,
              fields,
              orgValues?.(),
            );
          await this.updates.update(objectNameOf(storeOrName), storedRecord, fields);
        } catch (error) {
          isOutdated = error instanceof ChangedElsewhere;
          if (isOutdated)
            this.applyOrgState(store, [storedRecord, record, original], error as ChangedElsewhere);
          throw error;
        }
      };
      const accepted = !Object.keys(fields).length || (await this.attempt(task, send));
      // A colleague has changed or deleted the record. Discard the user's change: the user was told, and sees
      // the org's current values.
      if (isOutdated) return false;
      if (!accepted) {
        store?.noteRefused(storedRecord, 'update', Object.keys(fields));
        return false;
      }
      if (store) store.noteUpdated(storedRecord, fields);
      else Object.assign(storedRecord, fields);
      if (original) Object.assign(original, fields);
      // A field that the user has changed back to its original value no longer counts as rejected.
      store?.forgetRefused(storedRecord, Object.keys(newValues));
      return true;
    });
  }

  /**
   * Deletes the record in the org, and then in its in-memory store. A second call for the same record sends
   * no second request.
   */
  delete<T extends SavedRecord>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    task: Task,
  ): Promise<boolean> {
    const id = record.Id ?? '';
    const store = storeOf(storeOrName);
    const storedRecord = store?.find(id) ?? record;
    const deletion =
      this.deletions.get(id) ??
      this.enqueue(storedRecord, async () => {
        const accepted = await this.attempt(task, () =>
          this.updates.delete(objectNameOf(storeOrName), storedRecord),
        );
        if (accepted) store?.noteDeleted(storedRecord);
        else {
          store?.noteRefused(storedRecord, 'deletion');
          this.deletions.delete(id);
        }
        return accepted;
      });
    this.deletions.set(id, deletion);
    return deletion;
  }

  /**
   * Whether the org still has a record. Call this before you create something that belongs to the record,
   * because the org doesn't check it: it would accept a result for a deleted visit, for example. If a
   * colleague has deleted the record, it is deleted on the tablet too, and the user sees `message`. If the
   * org does not respond within 5 seconds, the record counts as existing.
   *
   * If `isToldOtherwise` resolves with true, the user has already seen the reason, and doesn't see `message`.
   */
  exists<T extends SavedRecord>(
    store: Store<T>,
    record: T,
    message: string,
    isToldOtherwise?: Promise<boolean>,
  ): Promise<boolean> {
    // Wait for earlier saves of the record. If one of them finds out that a colleague has deleted the record,
    // the user doesn't have to be told again.
    return this.enqueue(record, async () => {
      if (isLocalId(record.Id) || record.__locally_deleted__) return !record.__locally_deleted__;
      if (await this.updates.isInOrg(store.apiName, record.Id!, 5000)) return true;
      if (!(await isToldOtherwise)) this.noteDeletedElsewhere(store, record, message);
      return false;
    });
  }

  /** Deletes a record on the tablet that a colleague has deleted in the org, and shows `message`. */
  noteDeletedElsewhere<T extends SavedRecord>(store: Store<T>, record: T, message: string): void {
    this.applyOrgState(store, [record], new ChangedElsewhere(message));
    void this.notifications.showToast(message);
  }

  /**
   * Forgets that the org has rejected a deletion, or changes of the given fields. Call this when the user no
   * longer wants to save them. The record is then no longer pending, unless changes of other fields were
   * rejected too.
   */
  discardRejected<T extends SavedRecord>(
    store: Store<T>,
    record: T,
    changes: Partial<T> = record,
  ): void {
    const storedRecord = store.find(record.Id ?? '');
    if (storedRecord?.__local__) store.forgetRefused(storedRecord, Object.keys(changes));
  }

  /**
   * Copies the org's current values into the stored record and into the copies that the user edits. If a
   * colleague has deleted the record, deletes it on the tablet too.
   */
  private applyOrgState<T extends SavedRecord>(
    store: Store<T> | undefined,
    [storedRecord, ...copies]: (T | undefined)[],
    { current }: ChangedElsewhere,
  ): void {
    if (!storedRecord) return;
    if (!current) {
      store?.noteDeleted(storedRecord);
      this.stores.forgetRecord(storedRecord.Id!);
      return;
    }
    for (const copy of copies) if (copy) Object.assign(copy, current);
    if (!store) return void Object.assign(storedRecord, current);
    store.noteUpdated(storedRecord, current as Partial<T>);
    this.updates.forgetSent(storedRecord, Object.keys(current));
    // An earlier change of these fields that the org has rejected no longer counts either.
    this.discardRejected(store, storedRecord, current as Partial<T>);
  }

  /**
   * Runs the saves of a record one after another. An update may need the ID that the creation returns, and
   * the org has to end up with the latest values.
   */
  private enqueue(record: SavedRecord, save: () => Promise<boolean>): Promise<boolean> {
    const previousSave = this.latestSaves.get(record) ?? Promise.resolve();
    const queuedSave = this.stores.whileSaving(() => previousSave.then(save, save), record);
    this.latestSaves.set(record, queuedSave);
    return queuedSave;
  }

  /** Runs a save and returns whether it succeeded. Tells the user about a failure. */
  async attempt(task: Task, save: () => Promise<unknown>): Promise<boolean> {
    this.refusedFields.updateMarks();
    try {
      await save();
      return true;
    } catch (error) {
      console.error(error);
      this.refusedFields.updateMarks(error);
      await (typeof task === 'string'
        ? this.notifications.showToast(failedRequestMessage(task, error))
        : task(error));
      return false;
    }
  }
}

const storeOf = <T extends SavedRecord>(storeOrName: StoreOrObjectName<T>) =>
  typeof storeOrName === 'string' ? undefined : storeOrName;

const objectNameOf = <T extends SavedRecord>(storeOrName: StoreOrObjectName<T>) =>
  typeof storeOrName === 'string' ? storeOrName : storeOrName.apiName;
