import { resource } from '@angular/core';
import type { ReadOptions } from '../../../services/programme/read-options';

/**
 * Base for data that the user edits but only the org stores, such as the commercial policy of an account.
 * Colleagues may change it at the same time. Subclasses therefore read it again before each save, and apply
 * only the user's own changes to it.
 */
export abstract class OrgResource<T> {
  readonly orgData = resource({
    params: () => this.id(),
    loader: ({ params, abortSignal }) => this.load(params, { abortSignal }),
  });
  /** Service that reads and saves the data. `saveCount` counts its save requests. */
  protected abstract readonly service: { readonly saveCount: number };
  private saveCountWhenRead = 0;

  constructor(protected readonly id: () => string) {}

  /** Fetches the data. Tells the user about a failure, and then resolves with undefined. */
  protected abstract read(id: string, options: ReadOptions): Promise<T | undefined>;

  /**
   * Whether any page has sent a save since the data was read. The org's data may have changed then, even if
   * the save has failed.
   */
  protected isOutdated(): boolean {
    return this.saveCountWhenRead !== this.service.saveCount;
  }

  /**
   * Fetches the data before a save. Callers use the result, because `orgData` is empty once the user has left
   * the page. An error message names the save as `task`, such as "grabar la resegmentación".
   */
  protected async refreshBeforeSave(task: string): Promise<T | undefined> {
    const data = await this.load(this.id(), { task });
    if (data) this.orgData.set(data);
    return data;
  }

  private async load(id: string, options: ReadOptions): Promise<T | undefined> {
    const { saveCount } = this.service;
    const data = await this.read(id, options);
    if (data) this.saveCountWhenRead = saveCount;
    return data;
  }
}
