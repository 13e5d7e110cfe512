import { Injectable } from '@angular/core';
import { Preferences } from '@capacitor/preferences';

/** Stores short texts until the sign-out. */
@Injectable({ providedIn: 'root' })
export class NativeStore {
  async get(key: string): Promise<string | null> {
    return (await Preferences.get({ key })).value;
  }

  set(key: string, value: string): Promise<void> {
    return Preferences.set({ key, value });
  }

  delete(key: string): Promise<void> {
    return Preferences.remove({ key });
  }

  /**
   * Deletes all stored texts. If the browser denies access to its storage, there are none, and the error is
   * ignored.
   */
  async clear(): Promise<void> {
    await Preferences.clear().catch((error: Error) => {
      if (error.name !== 'SecurityError') throw error;
    });
  }
}

const table = 'values';

/** Stores values of any type, such as objects. They remain after a sign-out or a restart. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private database?: Promise<IDBDatabase>;

  /** Opens the database. If this fails or the browser closes the database, the next call opens it again. */
  async init(): Promise<void> {
    await this.openDatabase();
  }

  async getItem<T>(key: string): Promise<T | undefined> {
    return this.run('readonly', (values) => values.get(key) as IDBRequest<T | undefined>);
  }

  async setItem(key: string, value: unknown): Promise<void> {
    await this.run('readwrite', (values) => values.put(value, key));
  }

  private async run<T>(
    mode: IDBTransactionMode,
    call: (values: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const database = await this.openDatabase();
    return toPromise(call(database.transaction(table, mode).objectStore(table)));
  }

  private openDatabase(): Promise<IDBDatabase> {
    if (!this.database) {
      const request = indexedDB.open('velmo', 1);
      request.onupgradeneeded = () => request.result.createObjectStore(table);
      this.database = toPromise(request);
      const forget = () => (this.database = undefined);
      // The browser can close the connection while the application is in the background.
      this.database.then((database) => (database.onclose = forget), forget);
    }
    return this.database;
  }
}

function toPromise<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
