import { resource } from '@angular/core';
import type { Reading } from '../../../services/programme/reading';

/**
 * What the org alone holds of an account or an expense, on a page where the user changes it. Others change it too: it is
 * read again before anything is sent, and only the user's own changes are laid over it.
 */
export abstract class HeldInOrg<T> {
  readonly held = resource({
    params: () => this.id(),
    loader: ({ params, abortSignal: left }) => this.load(params, { left }),
  });
  /** Reads and sends it, and counts what was sent. */
  protected abstract readonly data: { readonly sent: number };
  private sentBefore = 0;

  constructor(protected readonly id: () => string) {}

  /** Nothing when it could not be read; the user knows why. */
  protected abstract read(id: string, reading: Reading): Promise<T | undefined>;

  /** Something was sent since, from this page or another: whatever became of it, the org may hold something else. */
  protected isOutdated(): boolean {
    return this.sentBefore !== this.data.sent;
  }

  /**
   * Returns what the org has now, because `held` is empty once the user has left the page. A failure is told as one of
   * the task for which it is read, such as "grabar la resegmentación".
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
