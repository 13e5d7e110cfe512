import { inject, Injectable } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { ApexService } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { LoadingService } from '../screen/loading.service';
import { ApexRefusal, isRefusal } from '../utils/messages';
import { AcceptedOrdersService } from './accepted-orders.service';
import {
  implementationRequest,
  type ImplementacionFrostel,
  type ImplementationAnswer,
} from './cooling-order';
import {
  isOpen,
  noteSaved,
  orderOf,
  plainCreation,
  sendingOf,
  takeOver,
  unknownOf,
  unorderedOf,
  type MaterialRequest,
} from './request-progress';
import { SavedRequestService } from './saved-request.service';
import { requestedParts, SheetMaterialsService } from './sheet-materials.service';

/** Has the org make the implementations of a request, and each of them once, whatever becomes of the answers. */
@Injectable({ providedIn: 'root' })
export class ImplementationCreationService {
  private readonly accepted = inject(AcceptedOrdersService);
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly loading = inject(LoadingService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly savedRequests = inject(SavedRequestService);

  /**
   * Asks the org what it holds, before the first of a request is sent and whenever an answer may be lost. Gives the
   * number of a service order that it has accepted meanwhile.
   */
  async settle(request: MaterialRequest): Promise<string | undefined> {
    const { account, items, progress } = request;
    const rows = await this.implementations.readOwn(account.Id);
    const held = rows.map((row) => this.accepted.withOrder(row));
    const unknown = items.some(({ enviada }) => enviada) ? unknownOf(progress, held) : [];
    takeOver(request, unknown, await this.materials.partsOf(unknown));
    progress.before = held.map(({ Id }) => Id);
    // The lists show new implementations at once: reading all of them again takes long on a slow line.
    for (const row of rows)
      if (!progress.surplus.includes(row.Id) && !this.implementations.find(row.Id))
        this.implementations.noteCreated(row);
    for (const { Id } of held.filter((row) => progress.surplus.includes(row.Id)))
      await this.remove(Id).catch((error: unknown) => {
        // What cannot be removed now has to be before more is sent, unless the org never allows it.
        if (!isRefusal(error)) throw error;
        console.error(error);
      });
    progress.surplus = [];
    return this.settleOrder(request, held);
  }

  /** Sends what the org does not have, all at once. Gives the reason for each sheet that has failed. */
  async create(request: MaterialRequest): Promise<Map<ImplementacionFrostel, unknown>> {
    const open = request.items.filter(isOpen);
    const plain = open.filter((item) => !item.requiereImplementacion);
    const toSave = open.filter((item) => item.requiereImplementacion);
    const failures = new Map<ImplementacionFrostel, unknown>();
    const attempt = async (items: ImplementacionFrostel[], send: () => Promise<void>) => {
      const now = this.http.orgTime?.from;
      for (const item of items)
        item.enviada = { ...sendingOf(item, request), from: item.enviada?.from ?? now };
      try {
        await send();
        for (const item of items) item.creada = true;
      } catch (error) {
        console.error(error);
        for (const item of items) failures.set(item, error);
      }
      for (const item of items) item.enviada!.until = this.http.orgTime?.until;
    };
    await Promise.all([
      ...plain.map((item) => attempt([item], () => this.crearImplementacion(item, request))),
      toSave.length ? attempt(toSave, () => this.save(toSave, request)) : undefined,
    ]);
    // An answer may be lost, and a request that was cut off may have come to the org twice.
    if (open.length) await this.settle(request).catch(console.error);
    return failures;
  }

  private async crearImplementacion(
    item: ImplementacionFrostel,
    request: MaterialRequest,
  ): Promise<void> {
    const body = plainCreation(item, request);
    await this.loading.during('Creando implementación ...', () =>
      this.apex.request('crearImplementacion', { body }),
    );
  }

  private async save(items: ImplementacionFrostel[], request: MaterialRequest): Promise<void> {
    const body = implementationRequest(items, request.materials, request.account);
    const answer = await this.loading.during('Consultando stock disponible', () =>
      this.apex.request<ImplementationAnswer>('crearImplementacionGuardar', { body }),
    );
    if (!answer.listaImplementaciones.length)
      throw new ApexRefusal(answer.codigoRespuesta, '', answer);
    noteSaved(request.progress, answer);
  }

  /** The order may have been sent from another tablet, and not for all that waits for it here. */
  private async settleOrder(
    { account, progress }: MaterialRequest,
    held: Implementacion[],
  ): Promise<string | undefined> {
    const order = orderOf(progress, held);
    if (!order) return undefined;
    const left = unorderedOf(progress, held);
    progress.saved = left.length
      ? (await this.savedRequests.restore(left, account))[0].progreso!.saved
      : undefined;
    return order;
  }

  /** With what was asked for beside its main material. */
  private async remove(Id: string): Promise<void> {
    for (const part of await this.materials.partsOf([{ Id }]))
      await this.http.deleteRecord(requestedParts, part.Id);
    await this.http.deleteRecord(this.implementations.apiName, Id);
  }
}
