import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../device/native-http';
import type { Row } from '../models/record';
import { Stores } from './data/stores';
import { HttpService } from './http.service';
import { NotificationsService } from './notifications.service';
import { isLocalId } from './utils/local-id';
import { failedRequest } from './utils/messages';

interface Identified {
  Id?: string | null;
}

/** What saving asks of a store. */
interface Store<T> {
  readonly apiName: string;
  find(id: string): T | undefined;
  noteCreated(record: T): void;
  noteUpdated(record: T, values: Partial<T>): void;
  noteDeleted(record: T): void;
  remove(record: T): void;
  /** The org's id of a new record that it has made although its answer was lost. */
  findSent?(sent: Row): Promise<string | undefined>;
}

/** The store of the record or, where there is none, the name of its object in the org. */
export type Place<T extends Identified> = Store<T> | string;

/** Completes "Error en la peticion para …", or tells the user of a refusal in the screen's own words. */
export type Task = string | ((failure: unknown) => Promise<unknown>);

/**
 * Saves a record: in the org first, in its store once the org has accepted. After a refusal the user
 * has been told, the store shows what the org holds, and the answer is false; the caller keeps what
 * was typed, so that it can be sent again.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  /** The last save of each record. */
  private readonly latest = new WeakMap<object, Promise<boolean>>();
  private readonly created = new WeakSet<object>();
  /** New records as they were sent, whose answer was lost. */
  private readonly unanswered = new WeakMap<object, Row>();
  /** By the record's id; a refused one is not kept. */
  private readonly deletions = new Map<string, Promise<boolean>>();

  /**
   * The record takes the id that the org gives it, also when it stands in its store already. Created twice,
   * it is sent once. Without a list of what to send, every field goes that has a value. After a failure the
   * same record is to be given again: where the answer was lost, the org is asked first whether it has it.
   */
  create<T extends Identified>(
    place: Place<T>,
    record: T,
    task: Task,
    sent?: (keyof T)[],
  ): Promise<boolean> {
    const store = this.storeOf(place);
    return this.inTurn(record, async () => {
      if (this.created.has(record)) return true;
      if (!isLocalId(record.Id)) throw new Error(`${record.Id} is in the org: it is to be updated`);
      const accepted = await this.attempt(task, async () => {
        record.Id =
          (await this.finishCreation(place, record)) ?? (await this.post(place, record, sent));
      });
      if (accepted) this.created.add(record);
      if (accepted) store()?.noteCreated(record);
      else store()?.remove(record);
      return accepted;
    });
  }

  /**
   * Sends the changed fields alone. The stored record takes them, also when the screen gives a copy that it
   * edits. After a refusal the record is as it was, flagged as pending. A screen that sends fields that it has
   * not changed gives a function: it is called once the save before has ended, which may have changed them.
   */
  update<T extends Identified>(
    place: Place<T>,
    record: T,
    changes: Partial<T> | (() => Partial<T>),
    task: Task,
  ): Promise<boolean> {
    const store = this.storeOf(place);
    const held = store()?.find(record.Id ?? '') ?? record;
    return this.inTurn(held, async () => {
      const fields = typeof changes === 'function' ? changes() : changes;
      const accepted = await this.attempt(task, () =>
        this.http.updateRecord(`${nameOf(place)}/${orgIdOf(held)}`, fields),
      );
      const values = accepted ? fields : {};
      const home = store();
      if (home) home.noteUpdated(held, values);
      else Object.assign(held, values);
      return accepted;
    });
  }

  /** Deleted twice, it is sent once. */
  delete<T extends Identified>(place: Place<T>, record: T, task: Task): Promise<boolean> {
    const id = record.Id ?? '';
    const store = this.storeOf(place);
    const held = store()?.find(id) ?? record;
    const deletion =
      this.deletions.get(id) ??
      this.inTurn(held, async () => {
        const accepted = await this.attempt(task, () =>
          this.http.deleteRecord(nameOf(place), orgIdOf(held)).catch(unlessGone),
        );
        if (accepted) store()?.noteDeleted(held);
        else this.deletions.delete(id);
        return accepted;
      });
    this.deletions.set(id, deletion);
    return deletion;
  }

  private async post<T extends Identified>(
    place: Place<T>,
    record: T,
    sent?: (keyof T)[],
  ): Promise<string> {
    const fields = this.fieldsOf(record);
    this.unanswered.set(record, fields);
    try {
      const { id } = await this.http.createRecord(nameOf(place), filled(fields, sent));
      if (!id) throw new Error('The org gave no id');
      return id;
    } catch (error) {
      // A server in trouble may have taken the record all the same.
      const isRefused = error instanceof HttpFailure && error.status >= 400 && error.status < 500;
      if (isRefused) this.unanswered.delete(record);
      throw error;
    }
  }

  /** Where the org has the record from an earlier try, sends what was changed since, and gives its id. */
  private async finishCreation<T extends Identified>(
    place: Place<T>,
    record: T,
  ): Promise<string | undefined> {
    const before = this.unanswered.get(record);
    if (!before || typeof place === 'string') return undefined;
    const id = await place.findSent?.(before);
    const changes = Object.entries(this.fieldsOf(record)).filter(
      ([name, value]) => value !== before[name],
    );
    if (id && changes.length)
      await this.http.updateRecord(`${place.apiName}/${id}`, Object.fromEntries(changes));
    return id;
  }

  private fieldsOf(record: object): Row {
    const { Id: _id, ...fields } = this.http.cleanObj<Row>({ ...record });
    return fields;
  }

  /** The store as long as the user is there who saves. */
  private storeOf<T extends Identified>(place: Place<T>): () => Store<T> | undefined {
    const { user } = this.stores;
    return () => (typeof place === 'string' || user !== this.stores.user ? undefined : place);
  }

  /** A save waits for the one before it: it may need the record's id, and the last one has to win. */
  private inTurn(record: Identified, save: () => Promise<boolean>): Promise<boolean> {
    const before = this.latest.get(record) ?? Promise.resolve();
    const turn = before.then(save, save);
    this.latest.set(record, turn);
    return turn;
  }

  private async attempt(task: Task, save: () => Promise<unknown>): Promise<boolean> {
    try {
      await save();
      return true;
    } catch (error) {
      console.error(error);
      await (typeof task === 'string'
        ? this.notifications.showToast(failedRequest(task))
        : task(error));
      return false;
    }
  }
}

const nameOf = <T extends Identified>(place: Place<T>) =>
  typeof place === 'string' ? place : place.apiName;

function orgIdOf({ Id }: Identified): string {
  if (isLocalId(Id)) throw new Error('The org does not have the record yet');
  return Id!;
}

/** What somebody has deleted already, or an earlier try without an answer, is deleted. */
function unlessGone(error: unknown): void {
  if (!(error instanceof HttpFailure && error.status === 404)) throw error;
}

/** Fields without a value are left to the org, which has defaults of its own and writes some itself. */
const filled = (fields: object, sent: PropertyKey[] = Object.keys(fields)) =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) => sent.includes(name) && value !== '' && typeof value !== 'object',
    ),
  );
