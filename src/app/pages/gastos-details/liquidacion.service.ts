import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { ApexRefusal, ApexService } from '../../services/apex.service';
import { LoadingService } from '../../services/loading.service';
import { NotificationsService } from '../../services/notifications.service';
import { adviceAfter } from '../../services/utils/messages';

/** Speaks to the services of the settlement, and tells the user of a failure as they are used to: by its code alone. */
@Injectable({ providedIn: 'root' })
export class LiquidacionService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /** The rows of a distributor or, without an id, of all of them. Nothing when they could not be read. */
  get<T>(
    service: string,
    distribuidor: string,
    loading: string,
    left?: AbortSignal,
  ): Promise<T | undefined> {
    const read = () => this.apex.request<T>(`${service}/${encodeURIComponent(distribuidor)}`);
    // Who has chosen a distributor waits for its rows.
    return this.attempt(
      service,
      () => (distribuidor ? this.loading.during(loading, read, left) : read()),
      left,
    );
  }

  /** Gives true once the org has accepted. */
  async post(service: string, body: object, loading: string): Promise<boolean> {
    const send = () => this.apex.request(service, { body });
    return !!(await this.attempt(service, () => this.loading.during(loading, send)));
  }

  private async attempt<T>(
    service: string,
    call: () => Promise<T>,
    left?: AbortSignal,
  ): Promise<T | undefined> {
    try {
      return await call();
    } catch (error) {
      if (left?.aborted) return undefined;
      console.error(error);
      void this.notifications.showAlertAceptar('Error', messageOf(service.replace('/', ''), error));
      return undefined;
    }
  }
}

function messageOf(service: string, error: unknown): string {
  if (error instanceof ApexRefusal) return error.code;
  if (error instanceof HttpFailure)
    return `Algo ha fallado en el servicio ${service}: ${adviceAfter(error)}`;
  return `El servicio ${service} no ha devuelvo ningun dato`;
}
