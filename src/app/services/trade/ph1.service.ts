import { inject, Injectable } from '@angular/core';
import { HttpService } from '../http.service';
import { soqlText } from '../utils/soql-text';

/** The codes under which the trade service knows a point of sale. */
@Injectable({ providedIn: 'root' })
export class Ph1Service {
  private readonly http = inject(HttpService);

  async getPh1(accountId: string): Promise<string[]> {
    const { records } = await this.http.get<{ KX_fld_id__c: string }>(
      `select KX_fld_id__c from KX_obj_origen__c where KX_fld_tipo__c = 'ZPH1' and KX_fld_pdv__c = ${soqlText(accountId)}`,
    );
    return records.map(({ KX_fld_id__c }) => KX_fld_id__c);
  }
}
