import { Injectable } from '@angular/core';
import { Preferences } from '@capacitor/preferences';

/** Stores short texts of the signed-in user. The sign-out deletes them. */
@Injectable({ providedIn: 'root' })
export class NativeStore {
  set(key: string, value: string): Promise<void> {
    return Preferences.set({ key, value });
  }

  /** Deletes all texts. If the browser denies access to its storage, there is nothing to delete. */
  async clear(): Promise<void> {
    await Preferences.clear().catch((error: Error) => {
      if (error.name !== 'SecurityError') throw error;
    });
  }
}

const table = 'values';

/** Stores structured values and returns them unchanged, even after a sign-out or a restart. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private database?: Promise<IDBDatabase>;

  /** Opens the database. After a failure, the next call tries again. */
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
      this.database.catch(() => (this.database = undefined));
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
