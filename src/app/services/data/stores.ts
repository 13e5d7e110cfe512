import { Injectable } from '@angular/core';

/** Every store that exists, so that a new user finds all of them empty. */
@Injectable({ providedIn: 'root' })
export class Stores {
  private readonly stores: { clear(): void }[] = [];

  register(store: { clear(): void }): void {
    this.stores.push(store);
  }

  clearAll(): void {
    for (const store of this.stores) store.clear();
  }
}
