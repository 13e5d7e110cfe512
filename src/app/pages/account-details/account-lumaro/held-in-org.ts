import { resource } from '@angular/core';

/**
 * What the org alone holds of an account or an expense, on a page where the user changes it. Once something was sent,
 * from this page or another and whatever became of it, the org may hold something else than was read here: it is read
 * again before the next is sent.
 */
export abstract class HeldInOrg<T> {
  readonly held = resource({
    params: () => this.id(),
    loader: ({ params, abortSignal }) => this.load(params, abortSignal),
  });
  /** Reads and sends it, and counts what was sent. */
  protected abstract readonly data: { readonly sent: number };
  private sentBefore = 0;

  constructor(protected readonly id: () => string) {}

  /** Nothing when it could not be read; the user knows why. */
  protected abstract read(id: string, left?: AbortSignal): Promise<T | undefined>;

  protected isOutdated(): boolean {
    return this.sentBefore !== this.data.sent;
  }

  /** Gives whether the org has answered. */
  protected async readAgain(): Promise<boolean> {
    const held = await this.load(this.id());
    if (held) this.held.set(held);
    return !!held;
  }

  private async load(id: string, left?: AbortSignal): Promise<T | undefined> {
    const { sent } = this.data;
    const held = await this.read(id, left);
    if (held) this.sentBefore = sent;
    return held;
  }
}
