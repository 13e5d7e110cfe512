import { inject, Injectable, signal } from '@angular/core';
import { storeNames, type StoreName } from '../../constants/store-names';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { PagesService } from '../screen/pages.service';
import { isObjectHidden } from './hidden-fields.service';

/**
 * Keeps track of in-memory stores whose download has failed, and repeats the download when a screen needs the
 * data. These stores may lack records that the org has. Therefore, wrap lists in `*whenRead`, and call
 * `ensureComplete` before a service relies on a store.
 */
@Injectable({ providedIn: 'root' })
export class DownloadsService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  /** Stores whose download has failed, each with the function that repeats the download. */
  private readonly failedDownloads = signal<ReadonlyMap<StoreName, () => Promise<unknown>>>(
    new Map(),
  );
  /** Downloads the store "relatedAccounts". `SalesforceService` sets this function. */
  downloadRelatedAccounts = async (): Promise<void> => undefined;
  /** Running retries of failed downloads, by store. */
  private readonly runningRetries = new Map<StoreName, Promise<unknown>>();

  /**
   * Returns those of the given stores whose download has failed or, without arguments, all stores whose
   * download has failed. Always checks the store of the record types too, because it is needed to tell
   * distributors from points of sale, for example.
   */
  missing(...stores: StoreName[]): StoreName[] {
    const relevantStores = stores.length && new Set<StoreName>(['recordType', ...stores]);
    return [...this.failedDownloads().keys()].filter(
      (store) => !relevantStores || relevantStores.has(store),
    );
  }

  isComplete(...stores: StoreName[]): boolean {
    return !this.missing(...stores).length;
  }

  /** Forgets all failed downloads. Call this at each sign-in. */
  forget(): void {
    this.failedDownloads.set(new Map());
  }

  /** Runs the download of a store. If the download fails, remembers it for a retry and throws the error. */
  async run<T>(store: StoreName, download: () => Promise<T>): Promise<T> {
    const isRetry = this.failedDownloads().has(store);
    try {
      const answer = await download();
      this.markComplete(store);
      return answer;
    } catch (error) {
      // The data is not missing if another request has loaded it during this retry, or if the user's profile
      // can't access the object.
      const isMissing = (!isRetry || this.failedDownloads().has(store)) && !isObjectHidden(error);
      if (isMissing) this.noteFailure(store, download);
      throw error;
    }
  }

  /** Marks a store as complete. Stores that refresh themselves call this too. */
  markComplete(store: StoreName): void {
    if (this.failedDownloads().has(store))
      this.failedDownloads.update(
        (failed) => new Map([...failed].filter(([name]) => name !== store)),
      );
  }

  noteFailure(store: StoreName, retry: () => Promise<unknown>): void {
    this.failedDownloads.update((failed) => new Map(failed).set(store, retry));
  }

  /** Retries the failed downloads of these stores. Returns whether all of them are complete now. */
  async retry(...stores: StoreName[]): Promise<boolean> {
    const missing = this.missing(...stores);
    await Promise.all(missing.map((store) => this.retryOnce(store)));
    // Download the related accounts again, because the other stores determine which accounts these are. Only wait for
    // them after a download of all accounts, because it has removed them from the tablet.
    const relatedAccounts =
      missing.some((store) => store !== 'relatedAccounts') && this.downloadRelatedAccounts();
    if (missing.includes('accounts')) await relatedAccounts;
    return this.isComplete(...stores);
  }

  /**
   * Makes sure that these stores are complete, for work that depends on their data: repeats failed downloads
   * with a loading indicator, and tells the user if they fail again.
   *
   * Returns undefined if the user leaves the page or dialog meanwhile. The caller then has to stop, even if it
   * could continue without the data. The downloads continue, because other pages need them.
   *
   * Call this before a save, never during one, because a download waits until all saves have ended.
   */
  async ensureComplete(...stores: StoreName[]): Promise<boolean | undefined> {
    if (this.isComplete(...stores)) return true;
    const isComplete = await this.loading.whileReading('Descargando datos…', () =>
      this.retry(...stores),
    );
    // The caller also has to stop if the user has signed out meanwhile.
    if (isComplete === undefined || this.pages.isSignedOut) return undefined;
    if (!isComplete)
      void this.notifications.showToast(failedDownloadMessage(this.missing(...stores)));
    return isComplete;
  }

  private retryOnce(store: StoreName): Promise<unknown> {
    const result =
      this.runningRetries.get(store) ??
      this.run(store, this.failedDownloads().get(store)!)
        .catch(console.error)
        .finally(() => this.runningRetries.delete(store));
    this.runningRetries.set(store, result);
    return result;
  }
}

/** Returns the message that the data of these stores could not be downloaded. */
export function failedDownloadMessage(stores: StoreName[]): string {
  const failed = (Object.keys(storeNames) as StoreName[]).filter((name) => stores.includes(name));
  const names = [...new Set(failed.map((store) => storeNames[store]))];
  // Shorten the list of names: if all downloads fail, there are about forty.
  const listedNames =
    names.length > 6 ? [...names.slice(0, 5), `${names.length - 5} listas más`] : names;
  const isSingular = names.length === 1 && /^(el|la) /.test(names[0]);
  return `No se ${isSingular ? 'ha' : 'han'} podido descargar ${new Intl.ListFormat('es').format(listedNames)}.`;
}
