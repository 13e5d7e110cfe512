import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { ApexService, isRefused, type Delivery } from '../../services/org/apex.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ApexRefusal, adviceAfter, withReason } from '../../services/utils/messages';

interface SendOptions extends Delivery {
  loading: string;
}

interface ReadOptions {
  loading: string;
  abortSignal?: AbortSignal;
  /**
   * Service of the save that needs these rows first. If the download fails, the error message names this
   * service.
   */
  nextService?: string;
}

/** Client for the services of the settlement page. Its error messages show the org's error code first. */
@Injectable({ providedIn: 'root' })
export class LiquidacionService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Fetches the rows of a distributor, or of all distributors if the ID is empty. `listName` is the name of
   * the rows in the response. Returns undefined after telling the user about a failure.
   */
  async get<Row>(
    service: string,
    listName: string,
    distribuidor: string,
    { loading, abortSignal, nextService = service }: ReadOptions,
  ): Promise<Row[] | undefined> {
    const read = async () => {
      const response = await this.read<Record<string, Row[] | undefined>>(service, distribuidor);
      const rows = response[listName];
      if (!rows) throw new Error(`The response has no ${listName}`);
      return rows;
    };
    try {
      // Show the loading indicator only if the user has selected a distributor.
      return await (distribuidor ? this.loading.during(loading, read, abortSignal) : read());
    } catch (error) {
      if (!abortSignal?.aborted) this.showError(nextService, error);
      return undefined;
    }
  }

  /** Fetches the response of a service. Leaves errors to the caller. */
  read<T>(service: string, distribuidor: string): Promise<T> {
    return this.apex.request<T>(`${service}/${encodeURIComponent(distribuidor)}`);
  }

  /**
   * Returns true if the org accepted the request, false if it rejected it, and undefined if the response was
   * lost.
   */
  async post(
    service: string,
    body: object,
    { loading, ...delivery }: SendOptions,
  ): Promise<boolean | undefined> {
    try {
      await this.loading.during(loading, () => this.apex.deliver(service, body, delivery));
      return true;
    } catch (error) {
      this.showError(service, error);
      return isRefused(error) ? false : undefined;
    }
  }

  private showError(service: string, error: unknown): void {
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
