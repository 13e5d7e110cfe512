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
import { ApexRefusal, connectionFailure, connectionFailureOn } from '../utils/messages';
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
  about,
  ordered,
  outcomes,
  stockText,
  withoutDistributor,
  type Message,
} from './request-messages';
import { isOpen, isOrderLeft, isSaved } from './request-progress';
import { ServiceOrderService } from './service-order.service';
import { SheetMaterialsService } from './sheet-materials.service';

/** Sends the request that `ImplementacionFrostelDataService` holds, and tells the user how that went. */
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
  private readonly held = inject(ImplementacionFrostelDataService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly stores = inject(Stores);

  private readonly items = lookup(() => this.held.getListadoImplementacionesFrostel());
  private readonly sending = signal<ImplementacionFrostel[] | undefined>(undefined);
  /** The request is on its way to the org. */
  readonly bloquear = computed(() => this.sending() === this.items());
  /** The org has the implementations, and the service order for them is still to be accepted. */
  readonly isOrderLeft = computed(() => isOrderLeft(this.items()));

  /** The service order of this implementation is left. */
  isWaiting(implementation: Implementacion): boolean {
    return isSaved(implementation, this.items()[0]?.progreso);
  }

  /** Without its order nothing is brought: the user decides whether to send that later. */
  async askToGiveUp(): Promise<boolean> {
    return (
      !this.isOrderLeft() ||
      this.ask(
        `La orden de servicio de ${this.held.getNombre()} todavía no se ha enviado. Si la deja para después, la encontrará en sus implementaciones.`,
        'Dejar para después',
      )
    );
  }

  /** Another request is to take its place: the user decides about all that was not sent. */
  async askToReplace(): Promise<boolean> {
    if (!this.items().some(isOpen)) return this.askToGiveUp();
    return this.ask(
      `La solicitud de material para ${this.held.getNombre()} todavía no se ha enviado. Si pasa a otra, se perderá.`,
      'Descartarla',
    );
  }

  /** Asks whether there is enough in stock of what the org has not made yet, and tells the user. */
  consultaStock(): Promise<void> {
    return once(this, async () => {
      if (!this.links.isOnline()) return this.tell(about(connectionFailure));
      const text = await this.loading.during('Consultando stock disponible', () =>
        this.askForStock(),
      );
      return this.tell(['Consulta de stock', text]);
    });
  }

  /** Tells whether the org has everything, so that the request is at its end. */
  async crearImplementacionFrostel(): Promise<boolean> {
    const items = this.items();
    if (this.bloquear() || !this.links.isOnline()) return false;
    this.sending.set(items);
    const messages = await this.loading
      .during('Enviando…', () => this.send(items))
      .finally(() => {
        this.stores.inSaving.delete(items);
        this.sending.set(undefined);
        this.held.noteChanged();
      });
    for (const message of messages) await this.tell(message);
    // The user may have left it meanwhile.
    return items === this.items() && !this.isOrderLeft() && !items.some(isOpen);
  }

  private ask(question: string, goOn: string): Promise<boolean> {
    return this.notifications.confirmLoss('Aviso', question, goOn, 'Seguir con ella');
  }

  private async askForStock(): Promise<string> {
    const items = this.items().filter(isOpen);
    try {
      const materials = await this.materials.mainMaterials(items);
      const body = stockQuery(items, materials, this.accountOf(this.items()));
      const answer = await this.apex
        .request<StockAnswer>('postConsultaStock', { body })
        .catch(answerOfRefusal);
      return stockText(answer, items, materials);
    } catch (error) {
      console.error(error);
      return connectionFailureOn(error);
    }
  }

  /**
   * The steps in which a request goes out. Each does only what is left of it, so that the next sending goes on where this
   * one breaks off. Gives what the user is to be told.
   */
  private async send(items: ImplementacionFrostel[]): Promise<Message[]> {
    const account = this.accountOf(items);
    // The service order names a contact and the medal of the point of sale.
    if (!(await this.downloads.need('contacts', 'segmentacion'))) return [];
    this.stores.inSaving.add(items);
    const distributor = await this.findDistributor(account);
    if (!distributor) return [];
    const sheets = items.filter(isOpen);
    const progress = (items[0].progreso ??= { before: [], surplus: [] });
    const messages: Message[] = [];
    try {
      const materials = await this.materials.mainMaterials(
        sheets.filter((item) => item.requiereImplementacion),
      );
      const request = { items, account, materials, progress };
      // 1. The org may have done more of it than was heard the last time.
      const order = await this.creation.settle(request);
      if (order) messages.push(ordered(order));
      // 2. It makes the implementations that it does not have yet.
      const failures = await this.creation.create(request);
      messages.push(...outcomes(sheets, failures));
      // 3. One service order brings all that waits for it.
      if (progress.saved)
        messages.push(await this.orders.postCrearImplementacion(request, distributor));
      this.refresh();
    } catch (error) {
      console.error(error);
      messages.push(about(connectionFailureOn(error)));
    }
    return messages;
  }

  /** Without one nothing is sent, and the user knows why. */
  private async findDistributor({ Id }: Account): Promise<Distributor | undefined> {
    try {
      const distributor = await this.held.relPdvDist(Id);
      if (!distributor) void this.tell(withoutDistributor);
      return distributor;
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(connectionFailureOn(error));
      return undefined;
    }
  }

  /** The lists of implementations show the new ones, and the next request begins with what is left of the quotas. */
  private refresh(): void {
    for (const store of [this.implementations, this.quotas]) store.refresh().catch(console.error);
  }

  private accountOf([{ implementacion }]: ImplementacionFrostel[]): Account {
    return this.accounts.getAccountById(implementacion.VELMO_fld_cuenta__c)!;
  }

  private tell(message: Message): Promise<unknown> {
    return this.notifications.showAlertAceptar(...message);
  }
}

/** It says what is short. */
function answerOfRefusal(error: unknown): StockAnswer {
  if (error instanceof ApexRefusal) return error.answer as StockAnswer;
  throw error;
}
