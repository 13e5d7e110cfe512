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
  addAwaitingOrder,
  orderOf,
  plainCreation,
  sendingOf,
  matchImplementations,
  unmatchedOf,
  unorderedOf,
  type MaterialRequest,
} from './request-progress';
import { SavedRequestService } from './saved-request.service';
import { requestedParts, SheetMaterialsService } from './sheet-materials.service';

/** Creates the implementations of a request in the org, without duplicates even if responses are lost. */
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
   * Reads the implementations from the org and finds those that belong to the request. This is necessary
   * before the first sending and whenever a response may be lost. Returns the number of a service order that
   * the org has accepted since.
   */
  async matchWithOrg(request: MaterialRequest): Promise<string | undefined> {
    const { account, items, progress } = request;
    const rows = await this.implementations.readOwn(account.Id);
    const held = rows.map((row) => this.accepted.withOrder(row));
    const unknown = items.some(({ enviada }) => enviada) ? unmatchedOf(progress, held) : [];
    matchImplementations(request, unknown, await this.materials.partsOf(unknown));
    progress.before = held.map(({ Id }) => Id);
    // Show new implementations immediately, because a refresh takes long on a slow connection.
    for (const row of rows)
      if (!progress.surplus.includes(row.Id) && !this.implementations.find(row.Id))
        this.implementations.noteCreated(row);
    for (const { Id } of held.filter((row) => progress.surplus.includes(row.Id)))
      await this.remove(Id).catch((error: unknown) => {
        // Stop if the deletion got no response, so that it is repeated before more is sent. If the org
        // rejects the deletion, repeating it won't help.
        if (!isRefusal(error)) throw error;
        console.error(error);
      });
    progress.surplus = [];
    return this.settleOrder(request, held);
  }

  /** Sends all missing implementations in parallel. Returns the error of each sheet that failed. */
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
    // Responses may be lost, and the org may have received a request twice after a broken connection.
    if (open.length) await this.matchWithOrg(request).catch(console.error);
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
    addAwaitingOrder(request.progress, answer);
  }

  /**
   * Returns the number of the request's service order, if the org has accepted one. The order may come from
   * another tablet and lack some implementations. These still need their own order.
   */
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

  /** Deletes an implementation together with the secondary materials requested for it. */
  private async remove(Id: string): Promise<void> {
    for (const part of await this.materials.partsOf([{ Id }]))
      await this.http.deleteRecord(requestedParts, part.Id);
    await this.http.deleteRecord(this.implementations.apiName, Id);
  }
}
