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
import {
  stockQuery,
  type Distributor,
  type ImplementacionFrostel,
  type StockAnswer,
} from './cooling-order';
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

/** Sends the request held by `ImplementacionFrostelDataService`, and tells the user about the result. */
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
  /** Whether the current request is being sent. */
  readonly bloquear = computed(() => this.itemsBeingSent() === this.items());
  /** Whether the org has created the implementations, but hasn't accepted their service order yet. */
  readonly isOrderMissing = computed(() => isOrderMissing(this.items()));

  /** Whether the implementation belongs to the current request and still needs its service order. */
  isAwaitingOrder(implementation: Implementacion): boolean {
    return isAwaitingOrder(implementation, this.items()[0]?.progreso);
  }

  /**
   * Asks the user whether to send a missing service order later, because nothing is delivered without it.
   * Returns whether they may leave the request.
   */
  async askToGiveUp(): Promise<boolean> {
    return (
      !this.isOrderMissing() ||
      this.confirm(
        `La orden de servicio de ${this.currentRequest.getNombre()} todavía no se ha enviado. Si la deja para después, la encontrará en sus implementaciones.`,
        'Dejar para después',
      )
    );
  }

  /** Asks the user whether another request may replace the current one, if it hasn't been sent fully. */
  async askToReplace(): Promise<boolean> {
    if (!this.items().some(needsCreation)) return this.askToGiveUp();
    return this.confirm(
      `La solicitud de material para ${this.currentRequest.getNombre()} todavía no se ha enviado. Si pasa a otra, se perderá.`,
      'Descartarla',
    );
  }

  /** Checks the stock for the selected sheets that the org hasn't created yet, and shows the result. */
  consultaStock(): Promise<void> {
    return once(this, async () => {
      if (!this.links.isOnline())
        return this.showMessage(implementationMessage(connectionFailureMessage));
      const text = await this.loading.during('Consultando stock disponible', () =>
        this.checkStock(),
      );
      return this.showMessage(['Consulta de stock', text]);
    });
  }

  /** Sends the request. Returns whether the org now has everything, so that the request is finished. */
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
    // The user may have left the request in the meantime.
    return items === this.items() && !this.isOrderMissing() && !items.some(needsCreation);
  }

  private confirm(question: string, confirmLabel: string): Promise<boolean> {
    return this.notifications.confirmLoss('Aviso', question, confirmLabel, 'Seguir con ella');
  }

  private async checkStock(): Promise<string> {
    const items = this.items().filter(needsCreation);
    try {
      const materials = await this.materials.mainMaterials(items);
      const body = stockQuery(items, materials, this.accountOf(this.items()));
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
    // The service order contains a contact and the medal of the point of sale.
    if (!(await this.downloads.ensureComplete('contacts', 'segmentacion'))) return [];
    return this.stores.whileSaving(() => this.sendInSteps(items));
  }

  /**
   * Sends a request in several steps, and returns the messages for the user. Each step only does what is
   * still missing, so after a failure the next attempt continues there.
   */
  private async sendInSteps(items: ImplementacionFrostel[]): Promise<Message[]> {
    const account = this.accountOf(items);
    const distributor = await this.findDistributor(account);
    if (!distributor) return [];
    const sheets = items.filter(needsCreation);
    const progress = (items[0].progreso ??= { previousIds: [], idsToDelete: [] });
    const messages: Message[] = [];
    try {
      const materials = await this.materials.mainMaterials(
        sheets.filter((item) => item.requiereImplementacion),
      );
      const request = { items, account, materials, progress };
      // 1. Find out what the org has already done, because responses may have been lost.
      const orderNumber = await this.creation.matchWithOrg(request);
      if (orderNumber) messages.push(orderedMessage(orderNumber));
      // 2. Create the missing implementations.
      const failures = await this.creation.create(request);
      messages.push(...outcomeMessages(sheets, failures));
      // 3. Send one service order for all implementations that need it.
      if (progress.awaitingOrder)
        messages.push(await this.orders.postCrearImplementacion(request, distributor));
      this.refresh();
    } catch (error) {
      console.error(error);
      messages.push(implementationMessage(reasonOrConnectionFailure(error)));
    }
    return messages;
  }

  /** Returns the distributor of the point of sale. If there is none, tells the user and returns undefined. */
  private async findDistributor({ Id }: Account): Promise<Distributor | undefined> {
    try {
      const distributor = await this.currentRequest.relPdvDist(Id);
      if (!distributor) void this.showMessage(noDistributorMessage);
      return distributor;
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(reasonOrConnectionFailure(error));
      return undefined;
    }
  }

  /** Refreshes the lists of implementations, and the remaining quotas for the next request. */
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

/** Returns the response of a rejected stock query, because it says what is missing. Rethrows other errors. */
function answerOfRefusal(error: unknown): StockAnswer {
  if (error instanceof ApexRefusal) return error.answer as StockAnswer;
  throw error;
}
