import { computed, inject } from '@angular/core';
import type { ResegmentacionLumaro, ResegmentationList } from '../../../../models/resegmentation';
import type { ReadOptions } from '../../../../services/programme/read-options';
import {
  ResegmentacionLumaroDataService,
  resegmentationTasks,
} from '../../../../services/programme/resegmentacion-lumaro-data.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { OrgResource } from '../org-resource';
import { withUserLines } from '../user-lines';
import { alreadySaved, VolumeDrafts } from './volume-drafts';

/** Expected volumes of the products at a point of sale: the org's list with the user's unsaved changes. */
export class Resegmentation extends OrgResource<ResegmentationList> {
  protected readonly service = inject(ResegmentacionLumaroDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly drafts = inject(VolumeDrafts);

  private readonly unsavedLines = computed(() =>
    Object.values(this.drafts.of(this.id())).flatMap((line) => line ?? []),
  );
  /** Whether a save is running, or the latest one has failed. */
  private isSavePending = false;
  readonly isUnsaved = computed(() => !!this.unsavedLines().length);
  readonly lines = computed(() => {
    const orgList = this.orgData.value();
    return orgList ? withUserLines(orgList.listadoSku, this.unsavedLines()) : [];
  });

  /** Changes the expected volume of a product, or adds the product if the list doesn't have it. */
  change(line: ResegmentacionLumaro): void {
    this.drafts.update(this.id(), { [line.idProducto]: line });
    if (!this.isOutdated()) this.forgetSaved(this.id(), this.orgData.value()?.listadoSku ?? []);
  }

  /**
   * Forgets added products for which the user has entered no volume, unless the user has tried to save them.
   * Other changes are kept.
   */
  forgetEmptyLines(): void {
    if (this.isSavePending) return;
    const emptyLines = this.unsavedLines().filter(({ volEstimado }) => !volEstimado);
    this.drafts.forget(
      this.id(),
      Object.fromEntries(emptyLines.map((line) => [line.idProducto, line])),
    );
  }

  save(): Promise<void> {
    return this.send(
      'guardarResegmentar',
      'Guardando...',
      'Grabación realizada',
      'La resegmentación se ha grabado correctamente.',
    );
  }

  request(): Promise<void> {
    return this.send(
      'resegmentar',
      'Resegmentando...',
      'Resegmentación realizada',
      'La resegmentación se ha enviado correctamente.',
    );
  }

  /**
   * Downloads the list of expected volumes again, and sends it with the user's changes. Each save replaces
   * the whole list in the org, so without the new download, changes by colleagues would be lost.
   */
  private async send(
    operation: keyof typeof resegmentationTasks,
    loadingText: string,
    ...success: [title: string, message: string]
  ): Promise<void> {
    const accountId = this.id();
    const save = async () => {
      const orgList = await this.refreshBeforeSave(resegmentationTasks[operation]);
      if (!orgList) return false;
      const lines = withUserLines(orgList.listadoSku, this.unsavedLines());
      if (!(await this.service[operation](accountId, lines))) return false;
      // Until the list is downloaded again, assume that the org has exactly the volumes that were sent.
      this.orgData.set({ ...orgList, listadoSku: lines });
      this.forgetSaved(accountId, lines);
      return true;
    };
    this.isSavePending = true;
    const isSent = await this.loading.during(loadingText, () => this.stores.whileSaving(save));
    this.isSavePending = !isSent;
    if (!isSent) return;
    await this.notifications.showAlertAceptar(...success);
    this.orgData.reload();
  }

  protected async read(
    accountId: string,
    options: ReadOptions,
  ): Promise<ResegmentationList | undefined> {
    const list = await this.service.getListadoResegmentacion(accountId, options);
    if (list) this.forgetSaved(accountId, list.listadoSku);
    return list;
  }

  /** Discards the user's changes to volumes if the org already has the same volumes. */
  private forgetSaved(accountId: string, orgLines: ResegmentacionLumaro[]): void {
    this.drafts.forget(accountId, alreadySaved(orgLines, this.drafts.of(accountId)));
  }
}
