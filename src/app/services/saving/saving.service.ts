import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { originalOf, type Row } from '../../models/record';
import { HttpService } from '../org/http.service';
import { NotificationsService } from '../screen/notifications.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { isLocalId } from '../utils/local-id';
import {
  ChangedElsewhere,
  deletedElsewhereMessage,
  failedRequestMessage,
  isRefusal,
} from '../utils/messages';
import { isSameValue } from '../utils/same-value';
import { RecordCreationService } from './record-creation.service';

interface Identified {
  Id?: string | null;
  /** Whether the record is new, or the org has rejected a change or its deletion. */
  __local__?: boolean;
  __locally_deleted__?: boolean;
}

/** Store methods that `SavingService` needs. */
interface Store<T> {
  readonly apiName: string;
  find(id: string): T | undefined;
  noteCreated(record: T): void;
  noteUpdated(record: T, values: Partial<T>): void;
  noteDeleted(record: T): void;
  noteRefused(record: T, operation?: 'update' | 'deletion'): void;
  remove(record: T): void;
}

/** Store of the record, or the name of its object in the org if there is no store. */
type StoreOrObjectName<T extends Identified> = Store<T> | string;

/** End of the message "Error en la peticion para …", or a callback that shows the screen's own message. */
export type Task = string | ((failure: unknown) => unknown);

/** Fields of each object that are only valid together, such as the start and end of a visit. */
const dependentFields: Record<string, string[]> = {
  Condiciones_comerciales__c: ['Fecha_inicio__c', 'Fecha_fin__c'],
  Event: ['StartDateTime', 'EndDateTime'],
  Velmo_obj_planDeAccion__c: ['Velmo_fld_inicio__c', 'Velmo_fld_fin__c'],
};

/**
 * Saves records: first in the org and then, if the org accepts, in their store. After a failure, the methods
 * tell the user and return false, and the store keeps the org's values. The caller keeps the user's input for
 * a retry.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly creation = inject(RecordCreationService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** Latest save of each record. The next one waits for it. */
  private readonly latestSaves = new WeakMap<object, Promise<boolean>>();
  /** Fields of each record whose update got no response. Their current values in the org are unknown. */
  private readonly unconfirmedFields = new WeakMap<object, Set<string>>();
  /** Fields of each record whose latest change the org has not accepted. */
  private readonly pendingFields = new WeakMap<object, Set<string>>();
  /** Running and accepted deletions, by record ID. Failed ones are removed, so that they can be retried. */
  private readonly deletions = new Map<string, Promise<boolean>>();

  /**
   * Creates the record in the org, gives it the ID from the response and adds it to its store, unless it is
   * already there. Sends exactly the given `fields`, or else all that have a value.
   *
   * For a retry, pass the same record: if the response was lost, the org is first asked whether it has the
   * record. If it has, only changes since the last request are sent.
   */
  create<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    task: Task,
    fields?: (keyof T)[],
  ): Promise<boolean> {
    const store = this.storeOf(storeOrName);
    return this.enqueue(record, async () => {
      const isNew = isLocalId(record.Id);
      if (!isNew && !this.creation.sentFields(record))
        throw new Error(`${record.Id} is in the org: it is to be updated`);
      const accepted = await this.attempt(task, async () => {
        if (isNew) {
          record.Id = await this.creation.create(record, {
            object: objectNameOf(storeOrName),
            fields: this.fieldsOf(record, fields),
            withEmptyFields: !!fields,
            isInStore: (id) => typeof storeOrName !== 'string' && !!storeOrName.find(id),
          });
          const cleanup = this.creation.deleteDuplicates(record, record.Id);
          // Wait for the removal of duplicates, because a screen without a store now reloads the records from
          // the org.
          if (typeof storeOrName === 'string') await cleanup;
        }
        await this.sendChanges(storeOrName, record, fields);
      });
      if (accepted) store()?.noteCreated(record);
      else if (isNew) store()?.remove(record);
      else store()?.noteRefused(record, 'update');
      return accepted;
    });
  }

  /**
   * Sends only those of the given fields that the user has changed. Old values would overwrite what
   * colleagues have saved since the sign-in. If `record` is a copy that the user has edited, its fields are
   * compared with the values at the time of copying, otherwise with the stored record. `withUnchangedFields`
   * sends all given fields: use it for values that the application sets by itself. If `changes` is a
   * function, it is called after the previous save of the record has ended.
   *
   * The stored record only takes the values that the org accepts. After a rejection it stays as it was and is
   * marked as pending.
   *
   * Fields that belong together, such as the start and end of a visit, are not sent if a colleague has
   * changed one of them. The record and the copy then take the org's values. A record that a colleague has
   * deleted is deleted here too.
   */
  update<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    changes: Partial<T> | (() => Partial<T> | Promise<Partial<T>>),
    task: Task,
    { withUnchangedFields = false } = {},
  ): Promise<boolean> {
    const store = this.storeOf(storeOrName);
    const storedRecord = store()?.find(record.Id ?? '') ?? record;
    const original = originalOf(record);
    return this.enqueue(storedRecord, async () => {
      const newValues = typeof changes === 'function' ? await changes() : changes;
      const unconfirmed = this.unconfirmedFields.get(storedRecord) ?? new Set();
      const fields = withUnchangedFields
        ? newValues
        : changesOf(newValues, original ?? storedRecord, unconfirmed);
      let isOutdated = false;
      const send = async () => {
        try {
          if (!withUnchangedFields)
            await this.compareWithOrg(
              objectNameOf(storeOrName),
              storedRecord,
              original ?? storedRecord,
              fields,
            );
          await this.patch(objectNameOf(storeOrName), storedRecord, fields);
        } catch (error) {
          isOutdated = error instanceof ChangedElsewhere;
          if (isOutdated)
            this.applyOrgState(
              store(),
              [storedRecord, record, original],
              error as ChangedElsewhere,
            );
          throw error;
        }
      };
      const accepted = !Object.keys(fields).length || (await this.attempt(task, send));
      // Drop the change. The user has been told and sees the org's current values.
      if (isOutdated) return false;
      const currentStore = store();
      if (accepted) {
        if (currentStore) currentStore.noteUpdated(storedRecord, fields);
        else Object.assign(storedRecord, fields);
        if (original) Object.assign(original, fields);
      }
      // A field that the user has changed back to its original value no longer counts as rejected.
      currentStore?.noteRefused(
        storedRecord,
        this.updatePendingFields(storedRecord, accepted ? newValues : fields, accepted),
      );
      return accepted;
    });
  }

  /**
   * Deletes the record in the org, then in its store. A second call for the same record reuses the first
   * request.
   */
  delete<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    task: Task,
  ): Promise<boolean> {
    const id = record.Id ?? '';
    const store = this.storeOf(storeOrName);
    const storedRecord = store()?.find(id) ?? record;
    const deletion =
      this.deletions.get(id) ??
      this.enqueue(storedRecord, async () => {
        const accepted = await this.attempt(task, () =>
          this.remove(objectNameOf(storeOrName), orgIdOf(storedRecord)),
        );
        if (accepted) store()?.noteDeleted(storedRecord);
        else {
          store()?.noteRefused(storedRecord, 'deletion');
          this.deletions.delete(id);
        }
        return accepted;
      });
    this.deletions.set(id, deletion);
    return deletion;
  }

  /**
   * Whether the org still has a record. Call this before creating something that belongs to the record,
   * because the org would accept a result of a deleted visit, for example. If a colleague has deleted the
   * record, it is deleted here too, and the user sees `message`. If the org does not respond within 5
   * seconds, the record counts as existing.
   */
  exists<T extends Identified>(store: Store<T>, record: T, message: string): Promise<boolean> {
    // Wait for earlier saves of the record: one of them may notice the deletion and tell the user.
    return this.enqueue(record, async () => {
      if (isLocalId(record.Id) || record.__locally_deleted__) return !record.__locally_deleted__;
      const isStillInOrg = await Promise.race([
        this.isInOrg(store.apiName, record.Id!),
        new Promise<true>((resolve) => setTimeout(resolve, 5000, true)),
      ]);
      if (isStillInOrg) return true;
      this.applyOrgState(store, [record], new ChangedElsewhere(message));
      await this.notifications.showToast(message);
      return false;
    });
  }

  /**
   * Discards a rejected deletion, and rejected changes of the given fields, because the user has given them
   * up. The record is then no longer pending, unless changes of other fields were rejected too.
   */
  discardRejected<T extends Identified>(
    store: Store<T>,
    record: T,
    changes: Partial<T> = record,
  ): void {
    const storedRecord = store.find(record.Id ?? '');
    if (storedRecord?.__local__)
      store.noteRefused(storedRecord, this.updatePendingFields(storedRecord, changes, true));
  }

  /**
   * Updates fields in the org. If the response is lost, reads them to find out whether the org has the new
   * values.
   */
  private async patch(object: string, record: Identified, fields: object): Promise<void> {
    const id = orgIdOf(record);
    const unconfirmed = this.unconfirmedFields.get(record) ?? new Set();
    this.unconfirmedFields.set(record, unconfirmed);
    const names = Object.keys(fields);
    try {
      await this.http.updateRecord(`${object}/${id}`, fields);
    } catch (error) {
      if (isNotFound(error) && !(await this.isInOrg(object, id)))
        throw new ChangedElsewhere(deletedElsewhereMessage);
      if (isRefusal(error)) throw error;
      for (const name of names) unconfirmed.add(name);
      const row = await this.http.getRecord(object, id, names).catch(() => undefined);
      const changes = Object.entries(fields);
      if (!row || changes.some(([name, value]) => !isSameValue(row[name], value))) throw error;
    }
    for (const name of names) unconfirmed.delete(name);
  }

  /**
   * Throws if the user changes fields that belong together and a colleague has changed any of them. Sending
   * all of them would not help: a user who drags a visit sets its start and end, but does not know that a
   * colleague has made the visit longer.
   */
  private async compareWithOrg<T extends Identified>(
    object: string,
    record: T,
    original: T,
    changes: Partial<T>,
  ): Promise<void> {
    const names = (dependentFields[object] ?? []) as (keyof T & string)[];
    const unconfirmed = this.unconfirmedFields.get(record);
    if (!names.some((name) => name in changes && !isSameValue(changes[name], original[name])))
      return;
    const row = await this.http.getRecord<T>(object, orgIdOf(record), names);
    // The org may already have the user's value if the response to an earlier update was lost.
    const isUnchanged = (name: keyof T & string) =>
      !!unconfirmed?.has(name) || isSameValue(row?.[name], original[name]);
    if (!row || names.every(isUnchanged)) return;
    throw new ChangedElsewhere(
      'Otra persona ha cambiado las fechas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
      Object.fromEntries(names.map((name) => [name, row[name]])),
    );
  }

  /**
   * Copies the org's current values into the stored record and into the copies that the user edits. If a
   * colleague has deleted the record, deletes it here too.
   */
  private applyOrgState<T extends Identified>(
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
    if (store) store.noteUpdated(storedRecord, current as Partial<T>);
    else Object.assign(storedRecord, current);
  }

  /** Updates the list of rejected fields. Returns 'update' if there are any. */
  private updatePendingFields(
    record: object,
    fields: object,
    isAccepted: boolean,
  ): 'update' | undefined {
    const pending = this.pendingFields.get(record) ?? new Set();
    for (const name of Object.keys(fields))
      if (isAccepted) pending.delete(name);
      else pending.add(name);
    this.pendingFields.set(record, pending);
    return pending.size ? 'update' : undefined;
  }

  /**
   * Deletes the record in the org. Also succeeds if the record no longer exists: a colleague may have deleted
   * it, or the response to this request was lost.
   */
  private async remove(object: string, id: string): Promise<void> {
    try {
      await this.http.deleteRecord(object, id);
    } catch (error) {
      if (isRefusal(error) && !isNotFound(error)) throw error;
      if (await this.isInOrg(object, id)) throw error;
    }
  }

  /** Whether the org still has the record. True if the org does not respond. */
  private async isInOrg(object: string, id: string): Promise<boolean> {
    return !!(await this.http.getRecord(object, id, ['Id']).catch(() => true));
  }

  /** Sends what has changed since the record was last sent. */
  private async sendChanges<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    fields?: (keyof T)[],
  ): Promise<void> {
    const sentFields = this.creation.sentFields(record)!;
    // Include the fields that were sent before, because one that is now empty may be missing in `fields`.
    const names = fields && [...(Object.keys(sentFields) as (keyof T)[]), ...fields];
    const currentFields = this.fieldsOf(record, names);
    const changes = Object.entries(currentFields).filter(
      ([name, value]) => value !== sentFields[name],
    );
    if (!changes.length) return;
    await this.patch(objectNameOf(storeOrName), record, Object.fromEntries(changes));
    this.creation.noteSent(record, currentFields);
  }

  private fieldsOf<T extends Identified>(record: T, names?: (keyof T)[]): Row {
    const { Id: _id, ...fields } = this.http.cleanObj({ ...record } as Row);
    return names ? Object.fromEntries(names.map((name) => [name, fields[name as string]])) : fields;
  }

  /**
   * Returns a getter for the store. The getter returns undefined once the data of the current user has been
   * cleared, so that a late response does not change the data of the next user.
   */
  private storeOf<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
  ): () => Store<T> | undefined {
    const { userCount } = this.stores;
    return () =>
      typeof storeOrName === 'string' || userCount !== this.stores.userCount
        ? undefined
        : storeOrName;
  }

  /**
   * Runs the saves of a record one after another. A later save may need the ID from the first one, and the
   * latest values have to win.
   */
  private enqueue(record: Identified, save: () => Promise<boolean>): Promise<boolean> {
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

const objectNameOf = <T extends Identified>(storeOrName: StoreOrObjectName<T>) =>
  typeof storeOrName === 'string' ? storeOrName : storeOrName.apiName;

/** Whether the org has no record with this ID, or the user has no access to it. */
const isNotFound = (error: unknown) => error instanceof HttpFailure && error.status === 404;

function orgIdOf({ Id }: Identified): string {
  if (isLocalId(Id)) throw new Error('The org does not have the record yet');
  return Id!;
}

/** Returns the fields that differ from their previous values, and those whose value in the org is unknown. */
function changesOf<T extends object>(
  fields: Partial<T>,
  original: T,
  unconfirmed: ReadonlySet<string>,
): Partial<T> {
  const isChanged = (name: string) =>
    unconfirmed.has(name) || !isSameValue(fields[name as keyof T], original[name as keyof T]);
  // The org moves the end of a visit together with its start, unless both are sent.
  const isMoved = 'StartDateTime' in fields && isChanged('StartDateTime');
  return Object.fromEntries(
    Object.entries(fields).filter(
      ([name]) => isChanged(name) || (isMoved && name === 'EndDateTime'),
    ),
  ) as Partial<T>;
}
