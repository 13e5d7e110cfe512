import { inject, Injectable } from '@angular/core';
import { Enlace } from '../../models/link';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { NotificationsService } from '../screen/notifications.service';
import { soqlText } from '../utils/soql-text';
import { RecordStore } from './record-store';

/** Address of a web service, with the credentials for it. */
export interface EnlaceHoreca {
  url: string;
  /** User name. */
  param1: string;
  /** Password. */
  param2: string;
}

/** In-memory store of the links to other systems, which are configured in the org. */
@Injectable({ providedIn: 'root' })
export class EnlaceDataService extends RecordStore<Enlace> {
  readonly apiName = 'Enlaces__c';
  protected readonly type = Enlace;

  readonly setEnlaces = this.set;

  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);

  /** Returns the URL of the first link with this name. Empty if that link is inactive or missing. */
  getEnlaceByName(name: string): string {
    const [link] = this.findBy('Name', name);
    return link?.Activo__c ? link.URL__c : '';
  }

  getEnlaceByInteractive(): Enlace[] {
    return this.list().filter((link) => link.Velmo_fld_esInteractivo__c);
  }

  /**
   * Fetches a link with its user name and password. Asks the org at every call, because the tablet does not
   * store these passwords. Does not log failures, because an error could contain the response.
   */
  async getEnlaceHoreca(name: string): Promise<EnlaceHoreca | undefined> {
    if (!this.isOnline()) return undefined;
    try {
      const { records } = await this.http.get<Record<string, string | null>>(
        `select URL__c, Velmo_fld_param1__c, Velmo_fld_param2__c from Enlaces__c where Activo__c = true and Name = ${soqlText(name)}`,
      );
      const [link] = records;
      return (
        link && {
          url: link['URL__c'] ?? '',
          param1: link['Velmo_fld_param1__c'] ?? '',
          param2: link['Velmo_fld_param2__c'] ?? '',
        }
      );
    } catch {
      return undefined;
    }
  }

  /** Whether there is a connection. If not, a toast tells the user. */
  isOnline(): boolean {
    const online = this.network.networkStatus === ConnectionStatusEnum.Online;
    if (!online)
      void this.notifications.showToast('Para acceder necesitas estar conectado a internet');
    return online;
  }
}
