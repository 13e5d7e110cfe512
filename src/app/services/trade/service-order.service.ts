import { inject, Injectable } from '@angular/core';
import { ContactDataService } from '../data/contact-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../org/http.service';
import { LoadingService } from '../screen/loading.service';
import { connectionFailureOn, isRefusal } from '../utils/messages';
import { AcceptedOrdersService } from './accepted-orders.service';
import type { Distributor } from './cooling-order';
import { ImplementationCreationService } from './implementation-creation.service';
import { about, created, unexpectedError, ordered, type Message } from './request-messages';
import type { MaterialRequest } from './request-progress';
import { canBeOrdered, serviceOrder, serviceOrderRoute } from './service-order';

interface OrderAnswer {
  d: { Descrerror: string; Idorden: string; Result: string };
}

/** Sends service orders, with which the equipment of implementations is delivered. */
@Injectable({ providedIn: 'root' })
export class ServiceOrderService {
  private readonly accepted = inject(AcceptedOrdersService);
  private readonly contacts = inject(ContactDataService);
  private readonly creation = inject(ImplementationCreationService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly users = inject(UserDataService);

  /**
   * Sends the service order of a request, and returns the message for the user. The implementations stay
   * pending until the org accepts the order.
   */
  async postCrearImplementacion(
    request: MaterialRequest,
    distributor: Distributor,
  ): Promise<Message> {
    const { items, account, progress } = request;
    const saved = progress.saved!;
    // Sheets without main material have nothing to deliver, so they never get an order number.
    if (!saved.listaMateriales.length) {
      this.accepted.note(saved, '–');
      progress.saved = undefined;
      return created;
    }
    if (!canBeOrdered(saved)) return unexpectedError();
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
        return about(
          `No se ha podido crear la Orden de Servicio debido al siguiente error: ${d.Descrerror}`,
        );
      if (!d.Idorden || !d.Result) throw new Error('The answer has no order');
      this.accepted.note(saved, d.Idorden);
      progress.saved = undefined;
      return about(`${d.Result} ${d.Idorden}`);
    } catch (error) {
      console.error(error);
      const order = isRefusal(error)
        ? ''
        : await this.creation.matchWithOrg(request).catch(() => '');
      return order ? ordered(order) : about(connectionFailureOn(error));
    }
  }
}
