import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { ApexService, isRefused, type Delivery } from '../../services/org/apex.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ApexRefusal, adviceAfter, withReason } from '../../services/utils/messages';

export interface ReadOptions {
  /**
   * Text of the loading indicator. Empty if the data is read as part of a save, which has its own indicator.
   */
  loading: string;
  abortSignal?: AbortSignal;
  /**
   * Name of the service that saves the rows after this download. If the download fails or its response has no
   * list, the error message names this service, because the user has tapped a button to save, not to
   * download.
   */
  nextService?: string;
}

/** Client for the services of the settlement page. Its error messages start with the org's error code. */
@Injectable({ providedIn: 'root' })
export class LiquidacionService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Fetches a list of the settlement page for one distributor, or for all distributors if the ID is empty.
   * `listName` is the field of the response that contains the list. Resolves with an empty list if the org sends
   * null. Resolves with null if the field is missing: the table is then empty, but the rows may still exist. Tells
   * the user about a failure, and then resolves with undefined.
   */
  async get<Row>(
    service: string,
    listName: string,
    distribuidor: string,
    { loading, abortSignal, nextService }: ReadOptions,
  ): Promise<Row[] | null | undefined> {
    const read = async () => {
      const response = await this.read<Record<string, Row[] | null>>(service, distribuidor);
      if (listName in response) return response[listName] ?? [];
      if (nextService) throw new Error(`The response has no ${listName}`);
      return null;
    };
    try {
      // Show the loading indicator only if the download is for a single distributor.
      return await this.loading.whileReading(distribuidor && loading, read, abortSignal);
    } catch (error) {
      this.showError(nextService ?? service, error);
      return undefined;
    }
  }

  /**
   * Fetches data about a distributor from a service of the settlement page. Rejects if the request fails,
   * without telling the user.
   */
  read<T>(service: string, distribuidor: string): Promise<T> {
    return this.apex.request<T>(`${service}/${encodeURIComponent(distribuidor)}`);
  }

  /**
   * Sends data to a service of the settlement page. Returns true if the org accepted the request, false if it
   * rejected it, and undefined if the response was lost.
   */
  async post(service: string, body: object, delivery: Delivery): Promise<boolean | undefined> {
    try {
      await this.apex.deliver(service, body, delivery);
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
