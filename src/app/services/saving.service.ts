import { inject, Injectable } from '@angular/core';
import type { RecordStore, StoredRecord } from './data/record-store';
import { HttpService } from './http.service';
import { NotificationsService } from './notifications.service';
import { failedRequest } from './utils/messages';

/** Completes "Error en la peticion para …", or tells the user of a refusal in the screen's own words. */
type Task = string | (() => Promise<unknown>);

/**
 * Saves a record: in the org first, in its store once the org has accepted. After a refusal the user
 * has been told, the store shows what the org holds, and the answer is false; the caller keeps what
 * was typed, so that it can be sent again.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  /** The last save of each record. */
  private readonly latest = new WeakMap<object, Promise<unknown>>();

  /**
   * The record takes the id that the org gives it. Created twice, it is sent once. Without a list of what
   * to send, every field goes that has a value.
   */
  create<T extends StoredRecord>(
    store: RecordStore<T>,
    record: T,
    task: Task,
    sent?: (keyof T)[],
  ): Promise<boolean> {
    return this.inTurn(record, async () => {
      if (store.find(record.Id!) === record) return true;
      return this.attempt(task, async () => {
        const { Id: _localId, ...fields } = this.http.cleanObj({ ...record });
        const { id } = await this.http.createRecord(store.apiName, filled(fields, sent));
        if (!id) throw new Error('The org gave no id');
        record.Id = id;
        store.add(record);
      });
    });
  }

  /** Sends the changed fields alone. A refused change leaves the record flagged as pending. */
  update<T extends StoredRecord>(
    store: RecordStore<T>,
    record: T,
    changes: Partial<T>,
    task: Task,
  ): Promise<boolean> {
    return this.inTurn(record, async () => {
      const accepted = await this.attempt(task, () =>
        this.http.updateRecord(`${store.apiName}/${record.Id}`, changes),
      );
      if (accepted) Object.assign(record, changes);
      store.modify(record);
      return accepted;
    });
  }

  delete<T extends StoredRecord>(store: RecordStore<T>, record: T, task: Task): Promise<boolean> {
    return this.attempt(task, async () => {
      await this.http.deleteRecord(store.apiName, record.Id!);
      store.delete(record.Id!);
    });
  }

  /** A save waits for the one before it: it may need the record's id, and the last one has to win. */
  private inTurn(record: object, save: () => Promise<boolean>): Promise<boolean> {
    const turn = (this.latest.get(record) ?? Promise.resolve()).then(save);
    this.latest.set(record, turn);
    return turn;
  }

  private async attempt(task: Task, save: () => Promise<unknown>): Promise<boolean> {
    try {
      await save();
      return true;
    } catch (error) {
      console.error(error);
      await (typeof task === 'string' ? this.notifications.showToast(failedRequest(task)) : task());
      return false;
    }
  }
}

/** Fields without a value are left to the org, which has defaults of its own and writes some itself. */
const filled = (fields: object, sent: PropertyKey[] = Object.keys(fields)) =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) => sent.includes(name) && value !== '' && typeof value !== 'object',
    ),
  );
