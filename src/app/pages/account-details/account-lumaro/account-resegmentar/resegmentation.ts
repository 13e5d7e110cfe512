import { computed, inject, resource } from '@angular/core';
import type { ResegmentacionLumaro, ResegmentationList } from '../../../../models/resegmentation';
import { ResegmentacionLumaroDataService } from '../../../../services/data/resegmentacion-lumaro-data.service';
import { NotificationsService } from '../../../../services/notifications.service';
import { withOwn } from '../own-lines';
import { heldAlready, TypedVolumes } from './typed-volumes';

/** The list of a point of sale, as the org has it and as the user has changed it. */
export class Resegmentation {
  private readonly data = inject(ResegmentacionLumaroDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly typed = inject(TypedVolumes);

  /** After a failure the list that is known stays; null when there is none. */
  readonly held = resource({
    params: () => this.accountId(),
    loader: async ({ params, abortSignal }): Promise<ResegmentationList | null> =>
      (await this.read(params, abortSignal)) ?? this.known(),
  });
  /** How many lists had been sent when this one was read. */
  private sentBefore = 0;

  private readonly unsaved = computed(() =>
    Object.values(this.typed.of(this.accountId())).flatMap((line) => line ?? []),
  );
  readonly isUnsaved = computed(() => !!this.unsaved().length);
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? withOwn(held.listadoSku, this.unsaved()) : [];
  });

  constructor(private readonly accountId: () => string) {}

  /** Changes the volume of a line, or adds one. */
  change(line: ResegmentacionLumaro): void {
    const accountId = this.accountId();
    this.typed.note(accountId, { [line.idProducto]: line });
    if (!this.isOutdated()) this.forgetHeld(accountId, this.known()?.listadoSku ?? []);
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

  /**
   * The list takes the place of the one that the org has. That may be another than is known here: an answer was lost,
   * or the user has saved it on another page of the same account.
   */
  private async send(
    operation: 'guardarResegmentar' | 'resegmentar',
    ...success: [title: string, message: string]
  ): Promise<void> {
    const accountId = this.accountId();
    if (this.isOutdated()) {
      const held = await this.read(accountId);
      if (!held) return;
      this.held.set(held);
    }
    const lines = this.lines();
    if (!(await this.data[operation](accountId, lines))) return;
    // What was sent is what the org has, until it has been read again.
    this.held.update((held) => held && { ...held, listadoSku: lines });
    this.forgetHeld(accountId, lines);
    await this.notifications.showAlertAceptar(...success);
    this.held.reload();
  }

  private isOutdated(): boolean {
    return this.sentBefore !== this.data.sent;
  }

  private async read(
    accountId: string,
    left?: AbortSignal,
  ): Promise<ResegmentationList | undefined> {
    const { sent } = this.data;
    const list = await this.data.getListadoResegmentacion(accountId, left);
    if (!list) return undefined;
    this.sentBefore = sent;
    this.forgetHeld(accountId, list.listadoSku);
    return list;
  }

  private known(): ResegmentationList | null {
    return this.held.value() ?? null;
  }

  /** What the org has as well is not waiting to be saved. */
  private forgetHeld(accountId: string, held: ResegmentacionLumaro[]): void {
    this.typed.forget(accountId, heldAlready(held, this.typed.of(accountId)));
  }
}
