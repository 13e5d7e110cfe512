import { computed, inject } from '@angular/core';
import type { ResegmentacionLumaro, ResegmentationList } from '../../../../models/resegmentation';
import type { Reading } from '../../../../services/programme/reading';
import {
  ResegmentacionLumaroDataService,
  resegmentationTasks,
} from '../../../../services/programme/resegmentacion-lumaro-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { HeldInOrg } from '../held-in-org';
import { withOwn } from '../own-lines';
import { heldAlready, TypedVolumes } from './typed-volumes';

/** The list of a point of sale, as the org has it and as the user has changed it. */
export class Resegmentation extends HeldInOrg<ResegmentationList> {
  protected readonly data = inject(ResegmentacionLumaroDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly typed = inject(TypedVolumes);

  private readonly unsaved = computed(() =>
    Object.values(this.typed.of(this.id())).flatMap((line) => line ?? []),
  );
  readonly isUnsaved = computed(() => !!this.unsaved().length);
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? withOwn(held.listadoSku, this.unsaved()) : [];
  });

  /** Changes the volume of a line, or adds one. */
  change(line: ResegmentacionLumaro): void {
    this.typed.note(this.id(), { [line.idProducto]: line });
    if (!this.isOutdated()) this.forgetHeld(this.id(), this.held.value()?.listadoSku ?? []);
  }

  save(): Promise<void> {
    return this.send(
      'guardarResegmentar',
      'Grabación realizada',
      'La resegmentación se ha grabado correctamente.',
    );
  }

  request(): Promise<void> {
    return this.send(
      'resegmentar',
      'Resegmentación realizada',
      'La resegmentación se ha enviado correctamente.',
    );
  }

  /** The list takes the place of the one that the org has: what others have changed there since stays. */
  private async send(
    operation: keyof typeof resegmentationTasks,
    ...success: [title: string, message: string]
  ): Promise<void> {
    const accountId = this.id();
    const isSent = await this.stores.whileSaving(async () => {
      const held = await this.readAgain(resegmentationTasks[operation]);
      if (!held) return false;
      const lines = withOwn(held.listadoSku, this.unsaved());
      if (!(await this.data[operation](accountId, lines))) return false;
      // What was sent is what the org has, until it has been read again.
      this.held.set({ ...held, listadoSku: lines });
      this.forgetHeld(accountId, lines);
      return true;
    });
    if (!isSent) return;
    await this.notifications.showAlertAceptar(...success);
    this.held.reload();
  }

  protected async read(
    accountId: string,
    reading: Reading,
  ): Promise<ResegmentationList | undefined> {
    const list = await this.data.getListadoResegmentacion(accountId, reading);
    if (list) this.forgetHeld(accountId, list.listadoSku);
    return list;
  }

  /** What the org has as well is not waiting to be saved. */
  private forgetHeld(accountId: string, held: ResegmentacionLumaro[]): void {
    this.typed.forget(accountId, heldAlready(held, this.typed.of(accountId)));
  }
}
