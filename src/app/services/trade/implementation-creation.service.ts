import { inject, Injectable } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { ApexService } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { OrgClock } from '../org/org-clock';
import { LoadingService } from '../screen/loading.service';
import { ApexRefusal, isRefusal } from '../utils/messages';
import { AcceptedOrdersService } from './accepted-orders.service';
import {
  implementationRequest,
  type ImplementacionFrostel,
  type ImplementationAnswer,
} from './cooling-order';
import {
  needsCreation,
  addAwaitingOrder,
  orderNumberOf,
  creationBody,
  sentRequestOf,
  matchImplementations,
  unmatchedOf,
  unorderedOf,
  type MaterialRequest,
} from './request-progress';
import { SavedRequestService } from './saved-request.service';
import { requestedPartObject, SheetMaterialsService } from './sheet-materials.service';

/**
 * Creates the installations of a request for promotional material in the org. Creates none of them twice,
 * even if responses are lost.
 */
@Injectable({ providedIn: 'root' })
export class ImplementationCreationService {
  private readonly acceptedOrders = inject(AcceptedOrdersService);
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly clock = inject(OrgClock);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly loading = inject(LoadingService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly savedRequests = inject(SavedRequestService);

  /**
   * Finds out which installations of the request the org already has. Necessary before anything is sent, and
   * whenever a response may have been lost. If the org has already accepted the service order of the request,
   * returns its number.
   *
   * `ownImplementations` are the installations that the user has requested for the point of sale. If they are
   * missing, they are read from the org.
   */
  async matchWithOrg(
    request: MaterialRequest,
    ownImplementations?: Implementacion[],
  ): Promise<string | undefined> {
    const { account, items, progress } = request;
    const rows = ownImplementations ?? (await this.implementations.fetchOwn(account.Id));
    const currentRows = rows.map((row) => this.acceptedOrders.withOrder(row));
    const unmatchedRows = items.some(({ enviada }) => enviada)
      ? unmatchedOf(progress, currentRows)
      : [];
    // Installations without a service order are recognized by their remarks, not by their materials.
    const parts = await this.materials.partsOf(
      unmatchedRows.filter((row) => row.Velmo_fld_codigoPedido__c),
    );
    matchImplementations(request, unmatchedRows, parts);
    progress.previousIds = currentRows.map(({ Id }) => Id);
    // Add new installations to the lists in the application immediately, because refreshing these lists takes
    // long on a slow connection.
    for (const row of rows)
      if (!progress.idsToDelete.includes(row.Id) && !this.implementations.find(row.Id))
        this.implementations.noteCreated(row);
    for (const { Id } of currentRows.filter((row) => progress.idsToDelete.includes(row.Id)))
      await this.remove(Id).catch((error: unknown) => {
        // If the connection broke during the deletion of an installation, stop here, so that the next attempt
        // repeats the deletion before it sends anything else. If the org rejected the deletion, continue,
        // because a retry would fail too.
        if (!isRefusal(error)) throw error;
        console.error(error);
      });
    progress.idsToDelete = [];
    return this.findAcceptedOrder(request, currentRows);
  }

  /**
   * Creates all installations that the org doesn't have yet, in parallel. Returns the errors. The key is the
   * promotional sheet whose installation could not be created.
   */
  async create(request: MaterialRequest): Promise<Map<ImplementacionFrostel, unknown>> {
    const itemsToCreate = request.items.filter(needsCreation);
    const itemsNeedingNoOrder = itemsToCreate.filter((item) => !item.requiereImplementacion);
    const itemsNeedingOrder = itemsToCreate.filter((item) => item.requiereImplementacion);
    const failures = new Map<ImplementacionFrostel, unknown>();
    const attempt = async (items: ImplementacionFrostel[], send: () => Promise<void>) => {
      const now = this.clock.now?.from;
      for (const item of items)
        item.enviada = { ...sentRequestOf(item, request), from: item.enviada?.from ?? now };
      try {
        await send();
        for (const item of items) item.creada = true;
      } catch (error) {
        console.error(error);
        for (const item of items) failures.set(item, error);
      }
      for (const item of items) item.enviada!.until = this.clock.now?.until;
    };
    await Promise.all([
      ...itemsNeedingNoOrder.map((item) =>
        attempt([item], () => this.crearImplementacion(item, request)),
      ),
      itemsNeedingOrder.length
        ? attempt(itemsNeedingOrder, () => this.save(itemsNeedingOrder, request))
        : undefined,
    ]);
    // Check which installations the org has now, because responses may have been lost, or the browser may
    // have sent a request twice.
    if (itemsToCreate.length) await this.matchWithOrg(request).catch(console.error);
    return failures;
  }

  private async crearImplementacion(
    item: ImplementacionFrostel,
    request: MaterialRequest,
  ): Promise<void> {
    const body = creationBody(item, request);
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
    // Without its ID, an installation has to be found in the org, as if the response was lost.
    if (!answer.listaImplementaciones.every(({ idImplementacion }) => idImplementacion))
      throw new Error('The answer has no IDs');
    addAwaitingOrder(request.progress, answer);
  }

  /**
   * Returns the number of the service order for the requested material, if the org has accepted one. A
   * service order that was sent from another tablet may lack some of the installations. These stay in
   * `progress.awaitingOrder` and get a service order of their own.
   */
  private async findAcceptedOrder(
    { account, progress }: MaterialRequest,
    rows: Implementacion[],
  ): Promise<string | undefined> {
    const orderNumber = orderNumberOf(progress, rows);
    if (!orderNumber) return undefined;
    const unorderedRows = unorderedOf(progress, rows);
    progress.awaitingOrder = unorderedRows.length
      ? (await this.savedRequests.restore(unorderedRows, account))[0].progreso!.awaitingOrder
      : undefined;
    return orderNumber;
  }

  /** Deletes an installation together with the secondary materials that were requested for it. */
  private async remove(Id: string): Promise<void> {
    for (const part of await this.materials.partsOf([{ Id }]))
      await this.http.deleteRecord(requestedPartObject, part.Id);
    await this.http.deleteRecord(this.implementations.apiName, Id);
  }
}
