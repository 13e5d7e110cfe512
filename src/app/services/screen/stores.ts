import { Injectable } from '@angular/core';
import type { VisitIds } from '../../models/event';
import type { SincroRecord } from '../../models/pending-change';

interface Store {
  clear(): void;
  /** Returns unsaved input of the user for the list of pending changes. */
  getUnsavedInput?(): SincroRecord[];
  /**
   * Discards drafts and other unsaved input that belong to the record with this ID, because it can't be saved
   * any more: the record was deleted, or it is a visit that was closed.
   */
  forgetRecord?(id: string): void;
  /** Downloads the store's data about a visit again, because a colleague has closed the visit. */
  refreshForVisit?(visit: VisitIds): Promise<void>;
  /**
   * Returns the name of the visit or account with this ID, or an empty text if the store does not have it.
   */
  nameOf?(id: string): string;
}

/** List of all in-memory stores. Clears them for a new user. Also counts saves and sign-outs. */
@Injectable({ providedIn: 'root' })
export class Stores {
  /**
   * Number of sign-outs. Work that was started before the latest sign-out no longer sends or shows anything.
   */
  signOutCount = 0;
  /** Whether the user has signed out and nobody has signed in since. */
  isSignedOut = false;
  /**
   * Number of saves that have ended, including failed ones. If it changes during a download, the download is
   * repeated, because the response may lack the saved change.
   */
  saveCount = 0;
  /**
   * Resolves when all duplicates of new records have been deleted. Refreshing a store waits for it, so that
   * no duplicates are downloaded.
   */
  duplicateCleanup: Promise<unknown> = Promise.resolve();

  private readonly stores: Store[] = [];
  /**
   * Records that are being saved. A save that is not about a single record is represented by its function.
   */
  private readonly savesInProgress: object[] = [];

  get isSaving(): boolean {
    return this.savesInProgress.length > 0;
  }

  isBeingSaved(record: object): boolean {
    return this.savesInProgress.includes(record);
  }

  /** Waits until all saves have ended, but at most one minute. Few saves take longer, such as uploads. */
  async waitForSaves(): Promise<void> {
    const end = Date.now() + 60_000;
    while (this.isSaving && Date.now() < end)
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  /**
   * Runs a save. Until it has ended, the sign-out waits, and refreshing a store does not overwrite `record`.
   * Use it for saves with several steps, so that the sign-out waits for all of them.
   */
  async whileSaving<T>(save: () => Promise<T>, record: object = save): Promise<T> {
    this.savesInProgress.push(record);
    try {
      return await save();
    } finally {
      this.savesInProgress.splice(this.savesInProgress.indexOf(record), 1);
      this.saveCount++;
    }
  }

  /**
   * Returns unsaved input from all stores for the list of pending changes. Rejected changes are not included.
   */
  getUnsavedInput(): SincroRecord[] {
    return this.stores.flatMap((store) => store.getUnsavedInput?.() ?? []);
  }

  /** Returns the name of the visit or account with this ID, or an empty text if no store has it. */
  nameOf(id: string): string {
    for (const store of this.stores) {
      const name = store.nameOf?.(id);
      if (name) return name;
    }
    return '';
  }

  forgetRecord(id: string): void {
    for (const store of this.stores) store.forgetRecord?.(id);
  }

  refreshForVisit(visit: VisitIds): void {
    for (const store of this.stores) store.refreshForVisit?.(visit).catch(console.error);
  }

  register(store: Store): void {
    this.stores.push(store);
  }

  clearAll(): void {
    for (const store of this.stores) store.clear();
  }
}
