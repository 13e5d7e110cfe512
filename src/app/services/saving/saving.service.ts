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
import { withTimeout } from '../utils/with-timeout';
import { RecordCreationService } from './record-creation.service';

interface Identified {
  Id?: string | null;
  /** Whether the record is pending: it is new, or the org has rejected a change or the deletion. */
  __local__?: boolean;
  __locally_deleted__?: boolean;
  /** Names of the fields whose latest change the org has not accepted. */
  __rejected_fields__?: string[];
}

/** Methods of an in-memory store that `SavingService` needs. */
interface Store<T> {
  readonly apiName: string;
  find(id: string): T | undefined;
  noteCreated(record: T): void;
  noteUpdated(record: T, values: Partial<T>): void;
  noteDeleted(record: T): void;
  noteRefused(record: T, operation?: 'update' | 'deletion'): void;
  remove(record: T): void;
}

/** In-memory store of the record or, if there is none, the name of the record's object in the org. */
type StoreOrObjectName<T extends Identified> = Store<T> | string;

/**
 * End of the error message "Error en la peticion para …", or a callback that shows the screen's own message.
 */
export type Task = string | ((failure: unknown) => unknown);

interface UpdateOptions<T> {
  /** Whether to send all given fields, even those that the user has not changed. */
  withUnchangedFields?: boolean;
  /**
   * Returns the org's values of dependent fields if `changes` has just downloaded them. Otherwise, they are
   * downloaded.
   */
  orgValues?: () => Partial<T> | undefined;
}

interface SentValue {
  value: unknown;
  /**
   * Whether the org has confirmed the value. If not, the response was lost, and the org may save the value
   * even later.
   */
  isConfirmed: boolean;
}

/** Fields of each object that are only valid together, such as the start and end of a visit. */
const dependentFields: Record<string, string[]> = {
  Condiciones_comerciales__c: ['Fecha_inicio__c', 'Fecha_fin__c'],
  Event: ['StartDateTime', 'EndDateTime'],
  Velmo_obj_planDeAccion__c: ['Velmo_fld_inicio__c', 'Velmo_fld_fin__c'],
};

/**
 * Saves records: first in the org and then, if the org accepts them, in their in-memory store. After a
 * failure, the methods tell the user and return false, and the store keeps its previous values. The caller
 * has to keep the user's input for a retry.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly creation = inject(RecordCreationService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** Latest save of each record. The next save of the same record waits for it. */
  private readonly latestSaves = new WeakMap<object, Promise<boolean>>();
  /** For each record, the latest value of each field that this tablet has sent in an update. */
  private readonly sentValues = new WeakMap<object, ReadonlyMap<string, SentValue>>();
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
          });
          const cleanup = this.deleteDuplicates(record, store);
          // Wait until duplicates are deleted. Screens without an in-memory store reload their records from
          // the org after this call, and would show the duplicates.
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
   * Gives a new record its ID if the org has created it although the response was lost. Returns whether that
   * is the case. Call this if the record seems to conflict with another one of its in-memory store: the other
   * one can be the record itself.
   */
  async assignIdIfCreated<T extends Identified>(store: Store<T>, record: T): Promise<boolean> {
    const id =
      isLocalId(record.Id) && (await this.creation.findCreated(record).catch(() => undefined));
    if (!id) return false;
    record.Id = id;
    void this.deleteDuplicates(record, this.storeOf(store));
    return true;
  }

  /** Deletes duplicates of a new record in the org and, if they were already downloaded, on the tablet. */
  private deleteDuplicates<T extends Identified>(
    record: T,
    store: () => Store<T> | undefined,
  ): Promise<void> {
    return this.creation.deleteDuplicates(record, record.Id!, (id) => {
      const duplicate = store()?.find(id);
      if (duplicate) store()!.noteDeleted(duplicate);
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
  update<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    changes: Partial<T> | (() => Partial<T> | Promise<Partial<T>>),
    task: Task,
    { withUnchangedFields = false, orgValues }: UpdateOptions<T> = {},
  ): Promise<boolean> {
    const store = this.storeOf(storeOrName);
    const storedRecord = store()?.find(record.Id ?? '') ?? record;
    const original = originalOf(record);
    // Values that the user has seen when they made the change. An earlier save can replace them while this one
    // waits.
    const seenValues = { ...(original ?? storedRecord) };
    return this.enqueue(storedRecord, async () => {
      const newValues = typeof changes === 'function' ? await changes() : changes;
      const fields = withUnchangedFields
        ? newValues
        : changesOf(newValues, original ?? storedRecord, this.sentValues.get(storedRecord));
      let isOutdated = false;
      const send = async () => {
        try {
          if (!withUnchangedFields)
            await this.compareWithOrg(
              objectNameOf(storeOrName),
              storedRecord,
              seenValues,
              fields,
              orgValues?.(),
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
      // A colleague has changed or deleted the record. Discard the user's change: the user was told, and sees
      // the org's current values.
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
        this.updateRejectedFields(storedRecord, accepted ? newValues : fields, accepted),
      );
      return accepted;
    });
  }

  /**
   * Deletes the record in the org, and then in its in-memory store. A second call for the same record sends
   * no second request.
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
   * Whether the org still has a record. Call this before you create something that belongs to the record,
   * because the org doesn't check it: it would accept a result for a deleted visit, for example. If a
   * colleague has deleted the record, it is deleted on the tablet too, and the user sees `message`. If the
   * org does not respond within 5 seconds, the record counts as existing.
   *
   * If `isToldOtherwise` resolves with true, the user has already seen the reason, and doesn't see `message`.
   */
  exists<T extends Identified>(
    store: Store<T>,
    record: T,
    message: string,
    isToldOtherwise?: Promise<boolean>,
  ): Promise<boolean> {
    // Wait for earlier saves of the record. If one of them finds out that a colleague has deleted the record,
    // the user doesn't have to be told again.
    return this.enqueue(record, async () => {
      if (isLocalId(record.Id) || record.__locally_deleted__) return !record.__locally_deleted__;
      const request = this.isInOrg(store.apiName, record.Id!);
      if (await withTimeout(request, 5000).catch(() => true)) return true;
      if (!(await isToldOtherwise)) this.noteDeletedElsewhere(store, record, message);
      return false;
    });
  }

  /** Deletes a record on the tablet that a colleague has deleted in the org, and shows `message`. */
  noteDeletedElsewhere<T extends Identified>(store: Store<T>, record: T, message: string): void {
    this.applyOrgState(store, [record], new ChangedElsewhere(message));
    void this.notifications.showToast(message);
  }

  /**
   * Whether this tablet has last sent exactly these values in an update of the record, and the org may have
   * them.
   */
  isSent<T extends Identified>(record: T, values: Partial<T>): boolean {
    const sent = this.sentValues.get(record);
    return Object.entries(values).every(
      ([name, value]) => sent?.has(name) && isSameValue(sent.get(name)!.value, value),
    );
  }

  /** Whether the org has accepted exactly these values in the latest update of the record by this tablet. */
  isAccepted<T extends Identified>(record: T, values: Partial<T>): boolean {
    const sent = this.sentValues.get(record);
    return (
      this.isSent(record, values) &&
      Object.keys(values).every((name) => sent!.get(name)!.isConfirmed)
    );
  }

  /**
   * Forgets that the org has rejected a deletion, or changes of the given fields. Call this when the user no
   * longer wants to save them. The record is then no longer pending, unless changes of other fields were
   * rejected too.
   */
  discardRejected<T extends Identified>(
    store: Store<T>,
    record: T,
    changes: Partial<T> = record,
  ): void {
    const storedRecord = store.find(record.Id ?? '');
    if (storedRecord?.__local__)
      store.noteRefused(storedRecord, this.updateRejectedFields(storedRecord, changes, true));
  }

  /**
   * Updates fields in the org. If the response is lost, reads the fields to find out whether the org has the
   * new values.
   */
  private async patch(object: string, record: Identified, fields: object): Promise<void> {
    const id = orgIdOf(record);
    const changes = Object.entries(fields);
    const previousValues = this.sentValues.get(record);
    const noteSent = (isConfirmed: boolean) =>
      this.sentValues.set(
        record,
        new Map([
          ...(previousValues ?? []),
          ...changes.map(([name, value]) => [name, { value, isConfirmed }] as const),
        ]),
      );
    noteSent(false);
    try {
      await this.http.updateRecord(`${object}/${id}`, fields);
    } catch (error) {
      if (isNotFound(error) && !(await this.isInOrg(object, id)))
        throw new ChangedElsewhere(deletedElsewhereMessage);
      if (isRefusal(error)) {
        this.sentValues.set(record, previousValues ?? new Map());
        throw error;
      }
      const row = await this.http.getRecord(object, id, Object.keys(fields)).catch(() => undefined);
      if (!row || changes.some(([name, value]) => !isSameValue(row[name], value))) throw error;
    }
    noteSent(true);
  }

  /**
   * Throws if both the user and a colleague have changed fields that are only valid together, such as the
   * start and end of a visit. Sending the user's values would undo the colleague's change: if the colleague
   * has made a visit longer, for example, it would get its old length back.
   */
  private async compareWithOrg<T extends Identified>(
    object: string,
    record: T,
    seenValues: T,
    changes: Partial<T>,
    orgValues?: Partial<T>,
  ): Promise<void> {
    const names = (dependentFields[object] ?? []) as (keyof T & string)[];
    if (!names.some((name) => name in changes && !isSameValue(changes[name], seenValues[name])))
      return;
    const row = orgValues ?? (await this.http.getRecord<T>(object, orgIdOf(record), names));
    // A value that this tablet has sent itself is no colleague's change.
    const isUnchanged = (name: keyof T & string) =>
      isSameValue(row?.[name], seenValues[name]) ||
      this.isSent(record, { [name]: row?.[name] } as Partial<T>);
    if (!row || names.every(isUnchanged)) return;
    throw new ChangedElsewhere(
      'Otra persona ha cambiado las fechas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
      Object.fromEntries(names.map((name) => [name, row[name]])),
    );
  }

  /**
   * Copies the org's current values into the stored record and into the copies that the user edits. If a
   * colleague has deleted the record, deletes it on the tablet too.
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
    if (!store) return void Object.assign(storedRecord, current);
    store.noteUpdated(storedRecord, current as Partial<T>);
    const sent = [...(this.sentValues.get(storedRecord) ?? [])];
    this.sentValues.set(storedRecord, new Map(sent.filter(([name]) => !(name in current))));
    // An earlier change of these fields that the org has rejected no longer counts either.
    this.discardRejected(store, storedRecord, current as Partial<T>);
  }

  /**
   * Updates the list of fields that the org has rejected for a record. Returns 'update' if the list still
   * contains any, otherwise undefined, as `noteRefused` expects.
   */
  private updateRejectedFields(
    record: Identified,
    fields: object,
    isAccepted: boolean,
  ): 'update' | undefined {
    const names = Object.keys(fields);
    const others = (record.__rejected_fields__ ?? []).filter((name) => !names.includes(name));
    record.__rejected_fields__ = isAccepted ? others : [...others, ...names];
    return record.__rejected_fields__.length ? 'update' : undefined;
  }

  /**
   * Deletes the record in the org. Also succeeds if the record no longer exists: a colleague may have deleted
   * it, or the org has deleted it although the response was lost.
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

  /** Sends the fields that have changed since the record was last sent. */
  private async sendChanges<T extends Identified>(
    storeOrName: StoreOrObjectName<T>,
    record: T,
    fields?: (keyof T)[],
  ): Promise<void> {
    const sentFields = this.creation.sentFields(record)!;
    // Also compare the fields that were sent before. They can be missing in `fields` if the user has emptied
    // them since.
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
   * Returns a function that the caller uses after the org has answered. It returns the in-memory store, or
   * undefined if the stores were cleared for another user in the meantime: a late response must not change
   * the next user's data.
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
   * Runs the saves of a record one after another. An update may need the ID that the creation returns, and
   * the org has to end up with the latest values.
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

/** Whether a request failed because the org has no record with this ID, or the user has no access to it. */
const isNotFound = (error: unknown) => error instanceof HttpFailure && error.status === 404;

function orgIdOf({ Id }: Identified): string {
  if (isLocalId(Id)) throw new Error('The org does not have the record yet');
  return Id!;
}

/** Returns the fields that the user has changed, and those whose current value in the org is unknown. */
function changesOf<T extends object>(
  fields: Partial<T>,
  original: T,
  sentValues: ReadonlyMap<string, SentValue> = new Map(),
): Partial<T> {
  const isChanged = (name: string) =>
    sentValues.get(name)?.isConfirmed === false ||
    !isSameValue(fields[name as keyof T], original[name as keyof T]);
  // Send the end of a visit whenever its start changes. Otherwise, the org would move the end by itself.
  const isMoved = 'StartDateTime' in fields && isChanged('StartDateTime');
  return Object.fromEntries(
    Object.entries(fields).filter(
      ([name]) => isChanged(name) || (isMoved && name === 'EndDateTime'),
    ),
  ) as Partial<T>;
}
