import { inject, Injectable, signal } from '@angular/core';
import { storeNames, type StoreName } from '../../constants/store-names';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { isObjectHidden } from './hidden-fields.service';

/**
 * Keeps track of stores whose download has failed, and repeats the download when the data is needed. Records
 * that are missing in these stores may exist in the org. Therefore, wrap lists in `*whenRead`, and call
 * `need` before a service relies on a store.
 */
@Injectable({ providedIn: 'root' })
export class DownloadsService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /** Stores whose download has failed, each with the function that retries it. */
  private readonly failed = signal<ReadonlyMap<StoreName, () => Promise<unknown>>>(new Map());
  /**
   * Running retries, by store. Each sign-in and sign-out replaces the map, so that late responses can be
   * ignored.
   */
  private reading = new Map<StoreName, Promise<unknown>>();

  /**
   * Returns the stores whose download has failed, out of the given stores or of all. Also checks the record
   * types in any case, because other records can't be told apart without them.
   */
  missing(...stores: StoreName[]): StoreName[] {
    const wanted = stores.length && new Set<StoreName>(['recordType', ...stores]);
    return [...this.failed().keys()].filter((store) => !wanted || wanted.has(store));
  }

  isRead(...stores: StoreName[]): boolean {
    return !this.missing(...stores).length;
  }

  /** Forgets all failed downloads at each sign-in and sign-out. */
  forget(): void {
    this.reading = new Map();
    this.failed.set(new Map());
  }

  /** Runs the download of a store. If it fails, remembers it for a retry and throws the error. */
  async run<T>(store: StoreName, work: () => Promise<T>): Promise<T> {
    const { reading } = this;
    const isRetry = this.failed().has(store);
    try {
      const answer = await work();
      if (reading === this.reading) this.noteRead(store);
      return answer;
    } catch (error) {
      // Another request may have filled the store meanwhile. An object that the user's profile can't access
      // counts as empty, not as missing.
      const isMissing = (!isRetry || this.failed().has(store)) && !isObjectHidden(error);
      if (isMissing && reading === this.reading) this.noteFailure(store, work);
      throw error;
    }
  }

  /** Marks a store as complete. Stores that refresh themselves call this too. */
  noteRead(store: StoreName): void {
    if (this.failed().has(store))
      this.failed.update((failed) => new Map([...failed].filter(([name]) => name !== store)));
  }

  noteFailure(store: StoreName, again: () => Promise<unknown>): void {
    this.failed.update((failed) => new Map(failed).set(store, again));
  }

  /** Retries the failed downloads of these stores. Returns whether all of them are complete now. */
  async read(...stores: StoreName[]): Promise<boolean> {
    await Promise.all(this.missing(...stores).map((store) => this.readOnce(store)));
    return this.isRead(...stores);
  }

  /**
   * Makes sure that these stores are complete, for work that depends on them. Shows a loading indicator
   * during the download, and tells the user if it fails. Call this before a save, never during one: the
   * download waits until all saves have ended.
   */
  async need(...stores: StoreName[]): Promise<boolean> {
    if (this.isRead(...stores)) return true;
    const { reading } = this;
    const isRead = await this.loading.during('Descargando datos…', () => this.read(...stores));
    // Return false if the user has signed out meanwhile, so that the caller stops.
    if (reading !== this.reading) return false;
    if (!isRead) void this.notifications.showToast(failedDownloadMessage(this.missing(...stores)));
    return isRead;
  }

  private readOnce(store: StoreName): Promise<unknown> {
    const { reading } = this;
    const result =
      reading.get(store) ??
      this.run(store, this.failed().get(store)!)
        .catch(console.error)
        .finally(() => reading.delete(store));
    reading.set(store, result);
    return result;
  }
}

/** Returns the message that these stores could not be downloaded. */
export function failedDownloadMessage(stores: StoreName[]): string {
  const failed = (Object.keys(storeNames) as StoreName[]).filter((name) => stores.includes(name));
  const names = [...new Set(failed.map((store) => storeNames[store]))];
  // Shorten the list, because after a complete failure it would have forty names.
  const named = names.length > 6 ? [...names.slice(0, 5), `${names.length - 5} listas más`] : names;
  const isOne = names.length === 1 && /^(el|la) /.test(names[0]);
  return `No se ${isOne ? 'ha' : 'han'} podido descargar ${new Intl.ListFormat('es').format(named)}.`;
}
