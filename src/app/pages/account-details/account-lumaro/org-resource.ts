import { resource } from '@angular/core';
import type { ReadOptions } from '../../../services/programme/read-options';

/**
 * Base class for data that is always read from the org, and saved as a whole, such as the commercial policy
 * of an account. Colleagues may change the same data at the same time. Subclasses therefore download it again
 * before each save, and apply only the user's own changes.
 */
export abstract class OrgResource<T> {
  readonly orgData = resource({
    params: () => this.id(),
    loader: ({ params, abortSignal }) => this.load(params, { abortSignal }),
  });
  /**
   * Service that downloads and saves the data of the subclass, such as `PoliticaComercialService`.
   * `saveCount` is the number of save requests that it has sent.
   */
  protected abstract readonly service: { readonly saveCount: number };
  private saveCountWhenRead = 0;

  constructor(protected readonly id: () => string) {}

  /** Fetches the data from the org. If that fails, tells the user and resolves with undefined. */
  protected abstract read(id: string, options: ReadOptions): Promise<T | undefined>;

  /**
   * Whether the downloaded data may be outdated, because a save request was sent after the download. Even a
   * save that seems to have failed may have changed the data in the org.
   */
  protected isOutdated(): boolean {
    return this.saveCountWhenRead !== this.service.saveCount;
  }

  /**
   * Downloads the data again before a save, and returns it. Callers can't use `orgData` instead, because it
   * is empty once the user has left the page. `task` describes the save, for example "grabar la
   * resegmentación". If the download fails, the error message says that this task has failed.
   *
   * Call this within `LoadingService.during`. Otherwise, the download and the save would end when the user
   * leaves the page.
   */
  protected async refreshBeforeSave(task: string): Promise<T | undefined> {
    const data = await this.load(this.id(), { task, loading: '' });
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
