import { inject, Injectable } from '@angular/core';
import { ContactDataService } from '../data/contact-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../org/http.service';
import { LoadingService } from '../screen/loading.service';
import { reasonOrConnectionFailure, isRefusal } from '../utils/messages';
import { AcceptedOrdersService } from './accepted-orders.service';
import type { Distributor } from './cooling-order';
import { ImplementationCreationService } from './implementation-creation.service';
import {
  implementationMessage,
  unexpectedErrorMessage,
  orderedMessage,
  type Message,
} from './request-messages';
import type { MaterialRequest } from './request-progress';
import { canBeOrdered, serviceOrder, serviceOrderRoute } from './service-order';

interface OrderAnswer {
  d: { Descrerror: string | null; Idorden: string | number | null; Result: string | null };
}

/** Sends service orders. Without a service order, the material of an installation isn't delivered. */
@Injectable({ providedIn: 'root' })
export class ServiceOrderService {
  private readonly acceptedOrders = inject(AcceptedOrdersService);
  private readonly contacts = inject(ContactDataService);
  private readonly creation = inject(ImplementationCreationService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly users = inject(UserDataService);

  /**
   * Sends the service order for the requested material, and returns the message for the user. The
   * installations stay in `progress.awaitingOrder` until the org has accepted the service order.
   */
  async postCrearImplementacion(
    request: MaterialRequest,
    distributor: Distributor,
  ): Promise<Message> {
    const { items, account, progress } = request;
    const saved = progress.awaitingOrder!;
    // Without material, there is nothing to deliver, so no service order is sent. Store a dash as its number.
    // Otherwise, the application would continue to ask the user to send the service order.
    if (!saved.listaMateriales.length) {
      this.acceptedOrders.note(saved, '–');
      progress.awaitingOrder = undefined;
      return implementationMessage(
        'La implementación se ha creado, pero sin orden de servicio, porque falta el material principal. Avise a su administrador.',
      );
    }
    if (!canBeOrdered(saved)) return unexpectedErrorMessage();
    const order = serviceOrder({
      items,
      account,
      contact: this.contacts.getContactsByAccountId(account.Id)[0],
      segmentation: this.segmentations.getSegmentacionByPdv(account.Id),
      distributor,
      user: this.users.getMyUser()!,
      saved,
    });
    try {
      const { d } = await this.loading.during(
        '¡Hay stock disponible! Guardando implementación',
        () => this.http.postApexRest<OrderAnswer>(serviceOrderRoute(items, saved), order),
      );
      if (d.Descrerror)
        return implementationMessage(
          `No se ha podido crear la Orden de Servicio debido al siguiente error: ${d.Descrerror}`,
        );
      if (!d.Idorden) throw new Error('The answer has no order');
      const orderNumber = String(d.Idorden);
      this.acceptedOrders.note(saved, orderNumber);
      progress.awaitingOrder = undefined;
      return orderedMessage(orderNumber, d.Result);
    } catch (error) {
      console.error(error);
      const orderNumber = isRefusal(error)
        ? ''
        : await this.creation.matchWithOrg(request).catch(() => '');
      return orderNumber
        ? orderedMessage(orderNumber)
        : implementationMessage(reasonOrConnectionFailure(error));
    }
  }
}
