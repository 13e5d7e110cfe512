import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { ApexService, isRefused, type Delivery } from '../../services/org/apex.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ApexRefusal, adviceAfter, withReason } from '../../services/utils/messages';

interface Sending extends Delivery {
  loading: string;
}

interface Reading {
  loading: string;
  left?: AbortSignal;
  /** Service of the save that reads first. The user reads that this one has failed. */
  before?: string;
}

/** Speaks to the services of the settlement, and tells the user of a failure as they are used to: by its code first. */
@Injectable({ providedIn: 'root' })
export class LiquidacionService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /** The rows of a distributor or, without an id, of all of them. Nothing when they could not be read. */
  async get<T>(
    service: string,
    distribuidor: string,
    { loading, left, before = service }: Reading,
  ): Promise<T | undefined> {
    const read = () => this.read<T>(service, distribuidor);
    try {
      // Who has chosen a distributor waits for its rows.
      return await (distribuidor ? this.loading.during(loading, read, left) : read());
    } catch (error) {
      if (!left?.aborted) this.tell(before, error);
      return undefined;
    }
  }

  /** The same for who deals with a failure himself. */
  read<T>(service: string, distribuidor: string): Promise<T> {
    return this.apex.request<T>(`${service}/${encodeURIComponent(distribuidor)}`);
  }

  /** Gives whether the org has accepted; nothing where nobody knows. */
  async post(
    service: string,
    body: object,
    { loading, ...delivery }: Sending,
  ): Promise<boolean | undefined> {
    try {
      await this.loading.during(loading, () => this.apex.deliver(service, body, delivery));
      return true;
    } catch (error) {
      this.tell(service, error);
      return isRefused(error) ? false : undefined;
    }
  }

  private tell(service: string, error: unknown): void {
    console.error(error);
    void this.notifications.showAlertAceptar('Error', messageOf(service.replace('/', ''), error));
  }
}

function messageOf(service: string, error: unknown): string {
  if (error instanceof ApexRefusal) return withReason(error.code, error);
  if (error instanceof HttpFailure)
    return `Algo ha fallado en el servicio ${service}: ${adviceAfter(error)}`;
  return `El servicio ${service} no ha devuelvo ningun dato`;
}
