import { inject, Injectable } from '@angular/core';
import { Enlace } from '../../models/link';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { NotificationsService } from '../screen/notifications.service';
import { soqlText } from '../utils/soql-text';
import { RecordStore } from './record-store';

/** Where a web service is, and the user and password that it asks for. */
export interface EnlaceHoreca {
  url: string;
  param1: string;
  param2: string;
}

/** The addresses that the org configures, by their names. */
@Injectable({ providedIn: 'root' })
export class EnlaceDataService extends RecordStore<Enlace> {
  readonly apiName = 'Enlaces__c';
  protected readonly type = Enlace;

  readonly setEnlaces = this.set;

  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);

  /** The first link of that name counts, even when it is inactive; without one the text is empty. */
  getEnlaceByName(name: string): string {
    const [link] = this.by('Name', name);
    return link?.Activo__c ? link.URL__c : '';
  }

  /** All interactive ones. */
  getEnlaceByInteractive(): Enlace[] {
    return this.list().filter((link) => link.Velmo_fld_esInteractivo__c);
  }

  /**
   * Asks the org each time, as the tablet keeps no password. A failure is not logged either: it can
   * quote the answer.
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

  /** Whether there is a connection. Without one a toast tells the user so. */
  isOnline(): boolean {
    const online = this.network.networkStatus === ConnectionStatusEnum.Online;
    if (!online)
      void this.notifications.showToast('Para acceder necesitas estar conectado a internet');
    return online;
  }
}
