import { inject, Injectable, signal } from '@angular/core';
import { storeNames, type StoreName } from '../../constants/store-names';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { isObjectHidden } from './hidden-fields.service';

/**
 * Knows which stores the sign-in could not fill, and reads them when they are needed: what is missing there is not
 * what does not exist. A list stands in `*whenRead`; what a service concludes from a store follows `need`.
 */
@Injectable({ providedIn: 'root' })
export class DownloadsService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /** By its store, what reads it again. */
  private readonly failed = signal<ReadonlyMap<StoreName, () => Promise<unknown>>>(new Map());
  /** What is being read again. Every sign-in and sign-out begins another one: what comes later is not for it. */
  private reading = new Map<StoreName, Promise<unknown>>();

  /** Of these stores, or of all. Without the record types nothing can be told from anything else. */
  missing(...stores: StoreName[]): StoreName[] {
    const wanted = stores.length && new Set<StoreName>(['recordType', ...stores]);
    return [...this.failed().keys()].filter((store) => !wanted || wanted.has(store));
  }

  isRead(...stores: StoreName[]): boolean {
    return !this.missing(...stores).length;
  }

  /** At the sign-in and the sign-out. */
  forget(): void {
    this.reading = new Map();
    this.failed.set(new Map());
  }

  /** Reads a store. Fails like the work, and keeps it for another time. */
  async run<T>(store: StoreName, work: () => Promise<T>): Promise<T> {
    const { reading } = this;
    const isAgain = this.failed().has(store);
    try {
      const answer = await work();
      if (reading === this.reading) this.noteRead(store);
      return answer;
    } catch (error) {
      // Somebody else may have read it meanwhile. What the user's profile may not see is not there for him.
      const isMissing = (!isAgain || this.failed().has(store)) && !isObjectHidden(error);
      if (isMissing && reading === this.reading) this.noteFailure(store, work);
      throw error;
    }
  }

  /** Some stores are read again by whoever needs them as they are now. */
  noteRead(store: StoreName): void {
    if (this.failed().has(store))
      this.failed.update((failed) => new Map([...failed].filter(([name]) => name !== store)));
  }

  noteFailure(store: StoreName, again: () => Promise<unknown>): void {
    this.failed.update((failed) => new Map(failed).set(store, again));
  }

  /** Reads what is missing of these stores. Tells whether nothing is any more. */
  async read(...stores: StoreName[]): Promise<boolean> {
    await Promise.all(this.missing(...stores).map((store) => this.readOnce(store)));
    return this.isRead(...stores);
  }

  /**
   * For work that would go wrong without these stores. The user waits for them, and is told where they do not come.
   * It comes before a save, never within one: a store is read again only once nothing is being saved.
   */
  async need(...stores: StoreName[]): Promise<boolean> {
    if (this.isRead(...stores)) return true;
    const { reading } = this;
    const isRead = await this.loading.during('Descargando datos…', () => this.read(...stores));
    // Nothing goes on for a user who has signed out meanwhile.
    if (reading !== this.reading) return false;
    if (!isRead) void this.notifications.showToast(notRead(this.missing(...stores)));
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

/** What the user reads where these could not be downloaded. */
export function notRead(stores: StoreName[]): string {
  const failed = (Object.keys(storeNames) as StoreName[]).filter((name) => stores.includes(name));
  const names = [...new Set(failed.map((store) => storeNames[store]))];
  // Where all has failed, nobody reads forty names.
  const named = names.length > 6 ? [...names.slice(0, 5), `${names.length - 5} listas más`] : names;
  const isOne = names.length === 1 && /^(el|la) /.test(names[0]);
  return `No se ${isOne ? 'ha' : 'han'} podido descargar ${new Intl.ListFormat('es').format(named)}.`;
}
