import { computed, inject, Injectable, signal } from '@angular/core';
import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../data/account-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { EnlaceDataService } from '../data/enlace-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { lookup } from '../data/lookup';
import { ApexService } from '../org/apex.service';
import { DownloadsService } from '../org/downloads.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import {
  ApexRefusal,
  connectionFailureMessage,
  reasonOrConnectionFailure,
} from '../utils/messages';
import { once } from '../utils/once';
import { stockQuery, type ImplementacionFrostel, type StockAnswer } from './cooling-order';
import { ImplementacionFrostelDataService } from './implementacion-frostel-data.service';
import { ImplementationCreationService } from './implementation-creation.service';
import {
  implementationMessage,
  orderedMessage,
  outcomeMessages,
  stockText,
  noDistributorMessage,
  type Message,
} from './request-messages';
import { needsCreation, isOrderMissing, isAwaitingOrder } from './request-progress';
import { ServiceOrderService } from './service-order.service';
import { SheetMaterialsService } from './sheet-materials.service';

/**
 * Sends the request for promotional material that the user has prepared, and tells them the result. The
 * request itself is stored in `ImplementacionFrostelDataService`.
 */
@Injectable({ providedIn: 'root' })
export class ImplementationRequestService {
  private readonly accounts = inject(AccountDataService);
  private readonly apex = inject(ApexService);
  private readonly creation = inject(ImplementationCreationService);
  private readonly downloads = inject(DownloadsService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly orders = inject(ServiceOrderService);
  private readonly quotas = inject(DetalleCupoDataService);
  private readonly currentRequest = inject(ImplementacionFrostelDataService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly stores = inject(Stores);

  private readonly items = lookup(() => this.currentRequest.getListadoImplementacionesFrostel());
  private readonly itemsBeingSent = signal<ImplementacionFrostel[] | undefined>(undefined);
  /** Whether the request for promotional material is being sent at the moment. */
  readonly bloquear = computed(() => this.itemsBeingSent() === this.items());
  /** Whether the org has created the requested installations, but hasn't accepted their service order yet. */
  readonly isOrderMissing = computed(() => isOrderMissing(this.items()));

  /**
   * Whether the installation belongs to the request that the user is preparing, and still needs its service
   * order.
   */
  isAwaitingOrder(implementation: Implementacion): boolean {
    return isAwaitingOrder(implementation, this.items()[0]?.progreso);
  }

  /**
   * If the service order for the requested material is missing, asks the user whether to send it later,
   * because nothing is delivered without it. Returns false if the user wants to continue with the request
   * now.
   */
  async askToGiveUp(): Promise<boolean> {
    return (
      !this.isOrderMissing() ||
      this.confirm(
        `La orden de servicio de ${this.currentRequest.getNombre()} todavía no se ha enviado. Si la deja para después, la encontrará en sus implementaciones. Las observaciones y el contacto no se guardan.`,
        'Dejar para después',
      )
    );
  }

  /**
   * If the request for material wasn't sent completely, asks the user whether to give it up for another one.
   * Returns whether another request may replace it.
   */
  async askToReplace(): Promise<boolean> {
    if (!this.items().some(needsCreation)) return this.askToGiveUp();
    return this.confirm(
      `La solicitud de material para ${this.currentRequest.getNombre()} todavía no se ha enviado. Si pasa a otra, se perderá.`,
      'Descartarla',
    );
  }

  /**
   * Checks whether the material of the selected promotional sheets is in stock, and tells the user. Skips
   * sheets whose installations the org has already created.
   */
  consultaStock(): Promise<void> {
    return once(this, async () => {
      if (!this.links.isOnline()) {
        await this.showMessage(implementationMessage(connectionFailureMessage));
        return;
      }
      const text = await this.loading.whileReading('Consultando stock disponible', () =>
        this.checkStock(),
      );
      if (text) await this.showMessage(['Consulta de stock', text]);
    });
  }

  /**
   * Sends the current request for promotional material. Returns true if the org has created all installations
   * and accepted their service order.
   */
  async crearImplementacionFrostel(): Promise<boolean> {
    const items = this.items();
    if (this.bloquear() || !this.links.isOnline()) return false;
    this.itemsBeingSent.set(items);
    const messages = await this.loading
      .during('Enviando…', () => this.send(items))
      .finally(() => {
        this.itemsBeingSent.set(undefined);
        this.currentRequest.noteChanged();
      });
    for (const message of messages) await this.showMessage(message);
    // Return false if the user has switched to another request for material while this one was being sent.
    // Otherwise, the page would close the other request.
    return items === this.items() && !this.isOrderMissing() && !items.some(needsCreation);
  }

  private confirm(question: string, confirmLabel: string): Promise<boolean> {
    return this.notifications.confirmLoss('Aviso', question, confirmLabel, 'Seguir con ella');
  }

  private async checkStock(): Promise<string> {
    const items = this.items().filter(needsCreation);
    try {
      const account = this.accountOf(this.items());
      const materials = await this.materials.mainMaterials(items);
      const body = stockQuery(items, materials, account);
      const answer = await this.apex
        .request<StockAnswer>('postConsultaStock', { body })
        .catch(answerOfRefusal);
      return stockText(answer, items, materials);
    } catch (error) {
      console.error(error);
      return reasonOrConnectionFailure(error);
    }
  }

  private async send(items: ImplementacionFrostel[]): Promise<Message[]> {
    // The service order contains a contact and the medal of the point of sale, which come from these
    // downloads.
    if (!(await this.downloads.ensureComplete('contacts', 'segmentacion'))) return [];
    return this.stores.whileSaving(() => this.sendInSteps(items));
  }

  /**
   * Sends a request for promotional material in several steps, and returns the messages for the user. Each
   * step only sends what the org doesn't have yet, so another attempt after a failure continues with the step
   * that failed.
   */
  private async sendInSteps(items: ImplementacionFrostel[]): Promise<Message[]> {
    const account = this.accountOf(items);
    const sheets = items.filter(needsCreation);
    const messages: Message[] = [];
    try {
      const [distributor, materials, ownImplementations] = await Promise.all([
        this.currentRequest.relPdvDist(account.Id),
        this.materials.mainMaterials(sheets.filter((item) => item.requiereImplementacion)),
        this.implementations.fetchOwn(account.Id),
      ]);
      if (!distributor) return [noDistributorMessage];
      const progress = (items[0].progreso ??= { previousIds: [], idsToDelete: [] });
      const request = { items, account, materials, progress };
      // 1. Find out what the org has already done, because responses may have been lost.
      const orderNumber = await this.creation.matchWithOrg(request, ownImplementations);
      if (orderNumber) messages.push(orderedMessage(orderNumber));
      // 2. Create the missing installations.
      const failures = await this.creation.create(request);
      messages.push(...outcomeMessages(sheets, failures));
      // 3. Send one service order for all installations that need it.
      if (progress.awaitingOrder)
        messages.push(await this.orders.postCrearImplementacion(request, distributor));
      this.refresh();
    } catch (error) {
      console.error(error);
      messages.push(implementationMessage(reasonOrConnectionFailure(error)));
    }
    return messages;
  }

  /** Refreshes the lists of installations, and the user's remaining quotas for the next request. */
  private refresh(): void {
    for (const store of [this.implementations, this.quotas]) store.refresh().catch(console.error);
  }

  private accountOf([{ implementacion }]: ImplementacionFrostel[]): Account {
    return this.accounts.getAccountById(implementacion.VELMO_fld_cuenta__c)!;
  }

  private showMessage(message: Message): Promise<unknown> {
    return this.notifications.showAlertAceptar(...message);
  }
}

/**
 * Returns the org's response if the org has rejected the stock query, because this response says which
 * material is out of stock. Rethrows other errors.
 */
function answerOfRefusal(error: unknown): StockAnswer {
  if (error instanceof ApexRefusal) return error.answer as StockAnswer;
  throw error;
}
