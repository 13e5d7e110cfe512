import { inject, Injectable } from '@angular/core';
import { Preventa } from '../../models/meeting';
import { RecordStore } from '../data/record-store';
import { NotificationsService } from '../screen/notifications.service';
import { PagesService } from '../screen/pages.service';
import { WebviewService } from '../screen/webview.service';
import { failedRequestMessage } from '../utils/messages';
import { soqlText } from '../utils/soql-text';

@Injectable({ providedIn: 'root' })
export class PreventaDataService extends RecordStore<Preventa> {
  readonly apiName = 'KX_obj_preventa__c';
  protected readonly type = Preventa;

  readonly setPreventas = this.set;
  readonly getPreventas = this.list;

  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly webview = inject(WebviewService);

  /**
   * Fetches the representatives of a distributor, who are its salespeople. `id` is the ID of the
   * distributor's account. The download at the sign-in doesn't contain representatives. If the request fails,
   * returns undefined, and tells the user if they are still on the page.
   */
  async getPreventasByDistribuidor(id: string): Promise<Preventa[] | undefined> {
    if (!this.webview.isOnline()) return undefined;
    try {
      return await this.http.getAll<Preventa>(
        `SELECT Id, KX_fld_disId__c, Name FROM ${this.apiName} WHERE KX_fld_distribuidor__c = ${soqlText(id)}`,
      );
    } catch (error) {
      console.error(error);
      if (!this.pages.hasLeftPage)
        void this.notifications.showToast(
          failedRequestMessage('descargar la lista de preventas', error),
        );
      return undefined;
    }
  }
}
