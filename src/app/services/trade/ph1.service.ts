import { inject, Injectable } from '@angular/core';
import { HttpService } from '../org/http.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { failedRequestMessage } from '../utils/messages';
import { soqlText } from '../utils/soql-text';

/** Reads the PH1 codes, by which the trade-marketing service identifies a point of sale. */
@Injectable({ providedIn: 'root' })
export class Ph1Service {
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Returns the PH1 codes of a point of sale. If they can't be read, tells the user and returns undefined.
   * Also returns undefined if the user leaves the page meanwhile, or if `abortSignal` ends the download.
   */
  async getPh1(accountId: string, abortSignal?: AbortSignal): Promise<string[] | undefined> {
    try {
      const read = () =>
        this.http.getAll<{ KX_fld_id__c: string }>(
          `select KX_fld_id__c from KX_obj_origen__c where KX_fld_tipo__c = 'ZPH1' and KX_fld_pdv__c = ${soqlText(accountId)}`,
        );
      const records = await this.loading.whileReading('Cargando PH1', read, abortSignal);
      return records?.map(({ KX_fld_id__c }) => KX_fld_id__c);
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(failedRequestMessage('obtener los PH1', error));
      return undefined;
    }
  }
}
