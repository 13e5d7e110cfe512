import { Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';

interface Store {
  clear(): void;
  /** What the user has written there and the org does not have. */
  getWaiting?(): SincroRecord[];
  /** The org has no record with this id any more: nothing that was written about it can be saved. */
  noteGone?(id: string): void;
  /** As the user knows the visit or account with this id; empty where there is none. */
  nameOf?(id: string): string;
}

/** Every store that exists, so that a new user finds all of them empty. */
@Injectable({ providedIn: 'root' })
export class Stores {
  /** Counts the users. What was asked for one of them is not for the next. */
  user = 0;
  /** Counts the sign-ins. Each brings what the org has, also for the same user. */
  signIns = 0;
  /** Counts the sign-outs. Work that was started before the last one sends and shows nothing any more. */
  signOuts = 0;
  /** Whether nobody is signed in since the last sign-out. */
  isSignedOut = false;
  /** Records that are being saved, and requests that change something. Reading records again leaves these as they are. */
  readonly inSaving = new Set<object>();
  /** Counts the requests that have changed something. */
  saves = 0;
  /** Where the org has made a new record twice, the second is being deleted. Reading again waits for it. */
  twinsRemoved: Promise<unknown> = Promise.resolve();

  private readonly stores: Store[] = [];

  /** Waits until every save has ended, but no longer than one of them may take. */
  async saved(): Promise<void> {
    const end = Date.now() + 60_000;
    while (this.inSaving.size && Date.now() < end)
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  /** A save in several steps: whoever signs out waits for the whole of it, also while it only reads. */
  async whileSaving<T>(save: () => Promise<T>): Promise<T> {
    this.inSaving.add(save);
    try {
      return await save();
    } finally {
      this.inSaving.delete(save);
    }
  }

  /** What the user has written and the org does not have, beside the changes that it has refused. */
  getWaiting(): SincroRecord[] {
    return this.stores.flatMap((store) => store.getWaiting?.() ?? []);
  }

  /** As the user knows the record with this id. */
  nameOf(id: string): string {
    for (const store of this.stores) {
      const name = store.nameOf?.(id);
      if (name) return name;
    }
    return '';
  }

  noteGone(id: string): void {
    for (const store of this.stores) store.noteGone?.(id);
  }

  register(store: Store): void {
    this.stores.push(store);
  }

  clearAll(): void {
    this.user++;
    for (const store of this.stores) store.clear();
  }
}
