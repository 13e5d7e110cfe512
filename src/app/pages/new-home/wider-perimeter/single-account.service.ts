import { inject, Injectable } from '@angular/core';
import type { Download } from '../../../constants/downloads';
import { downloadsOf } from '../../../constants/first-download';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import type { RecordStore, StoredRecord } from '../../../services/data/record-store';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { HttpService } from '../../../services/org/http.service';
import { soqlText } from '../../../services/utils/soql-text';

/**
 * Downloads a single account that the sign-in download did not contain, with its segmentation and
 * distributors.
 */
@Injectable({ providedIn: 'root' })
export class SingleAccountService {
  private readonly http = inject(HttpService);
  private readonly profiles = inject(ProfileDataService);
  /**
   * In-memory stores that get the records of the single account, by the name of their download. The stores of
   * contacts and visits are missing here, because the sign-in download fills them for all accounts.
   */
  private readonly accountStores = new Map<string, Pick<RecordStore<StoredRecord>, 'merge'>>([
    ['segmentacion', inject(SegmentacionDataService)],
    ['distribuidores', inject(DistribuidorPreferenteDataService)],
    ['accounts', inject(AccountDataService)],
  ]);

  async download(id: string): Promise<void> {
    const downloads = downloadsOf(this.profiles.myProfile).filter(({ soupName }) =>
      this.accountStores.has(soupName),
    );
    const answers = await Promise.all(
      downloads.map((download) => this.http.getAll(queryFor(id, download))),
    );
    for (const [index, { soupName }] of downloads.entries())
      this.accountStores.get(soupName)!.merge(answers[index]);
  }
}

/** Returns the query that downloads the data of one account, with the same fields as the sign-in download. */
const queryFor = (id: string, { apiName, target }: Download) =>
  target.query.replace(
    / from .*/i,
    () =>
      ` FROM ${apiName} WHERE ${apiName === 'Account' ? 'Id' : 'KX_fld_pdv__c'} = ${soqlText(id)}`,
  );
