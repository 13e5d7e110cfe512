import { resource } from '@angular/core';
import type { Reading } from '../../../services/programme/reading';

/**
 * Base for data that the user edits but only the org stores, such as the commercial policy of an account.
 * Colleagues may change it at the same time. Subclasses therefore read it again before each save, and apply
 * only the user's own changes to it.
 */
export abstract class HeldInOrg<T> {
  readonly held = resource({
    params: () => this.id(),
    loader: ({ params, abortSignal: left }) => this.load(params, { left }),
  });
  /** Service that reads and saves the data. `sent` counts its save requests. */
  protected abstract readonly data: { readonly sent: number };
  private sentBefore = 0;

  constructor(protected readonly id: () => string) {}

  /** Fetches the data. Tells the user about a failure, and then resolves with undefined. */
  protected abstract read(id: string, reading: Reading): Promise<T | undefined>;

  /**
   * Whether any page has sent a save since the data was read. The org's data may have changed then, even if
   * the save has failed.
   */
  protected isOutdated(): boolean {
    return this.sentBefore !== this.data.sent;
  }

  /**
   * Fetches the data before a save. Callers use the result, because `held` is empty once the user has left
   * the page. An error message names the save as `task`, such as "grabar la resegmentación".
   */
  protected async readAgain(task: string): Promise<T | undefined> {
    const held = await this.load(this.id(), { task });
    if (held) this.held.set(held);
    return held;
  }

  private async load(id: string, reading: Reading): Promise<T | undefined> {
    const { sent } = this.data;
    const held = await this.read(id, reading);
    if (held) this.sentBefore = sent;
    return held;
  }
}
