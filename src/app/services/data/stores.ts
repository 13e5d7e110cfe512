import { Injectable } from '@angular/core';

/** Every store that exists, so that a new user finds all of them empty. */
@Injectable({ providedIn: 'root' })
export class Stores {
  /** Counts the users. What was asked for one of them is not for the next. */
  user = 0;
  /** Records that are being saved. Reading them again leaves them as they are. */
  readonly inSaving = new Set<object>();

  private readonly stores: { clear(): void }[] = [];

  register(store: { clear(): void }): void {
    this.stores.push(store);
  }

  clearAll(): void {
    this.user++;
    for (const store of this.stores) store.clear();
  }
}
