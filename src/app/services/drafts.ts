import { signal } from '@angular/core';
import type { Stores } from './data/stores';

interface Save<Value> {
  value: Value;
  accepted: Promise<boolean>;
}

/** What the user has written, by the id of what it belongs to, until the org has it: also while he is elsewhere. */
export class Drafts<Value> {
  private readonly values = signal<ReadonlyMap<string, Value>>(new Map());
  private readonly saves = new Map<string, Save<Value>>();

  constructor(stores: Stores) {
    stores.register(this);
  }

  clear(): void {
    this.values.set(new Map());
    this.saves.clear();
  }

  get(id: string): Value | undefined {
    return this.values().get(id);
  }

  /** Without a value the draft is gone. */
  set(id: string, value?: Value): void {
    this.values.update((values) => {
      const changed = new Map(values);
      if (value === undefined) changed.delete(id);
      else changed.set(id, value);
      return changed;
    });
  }

  /**
   * Sends the draft, and drops it once that has succeeded. What was written in the meantime stays. Asked again
   * while the same is on its way, it is not sent twice.
   */
  async save(id: string, send: (value: Value) => Promise<boolean>): Promise<boolean> {
    const value = this.get(id);
    if (value === undefined) return true;
    let save = this.saves.get(id);
    if (save?.value !== value) {
      save = { value, accepted: send(value) };
      this.saves.set(id, save);
    }
    const accepted = await save.accepted;
    if (this.saves.get(id) === save) this.saves.delete(id);
    if (accepted && this.get(id) === value) this.set(id);
    return accepted;
  }
}
