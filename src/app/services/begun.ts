import { inject } from '@angular/core';
import { Stores } from './data/stores';

/** New records that the org has not accepted yet: where an answer was lost, the same one has to go again. */
export class Begun<T> {
  protected readonly records = new Map<string, T>();

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.records.clear();
  }

  of(key: string, make: () => T): T {
    const record = this.records.get(key) ?? make();
    this.records.set(key, record);
    return record;
  }

  end(key: string): void {
    this.records.delete(key);
  }
}
