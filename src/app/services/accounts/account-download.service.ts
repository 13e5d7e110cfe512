import { inject, Injectable } from '@angular/core';
import { downloadsOf } from '../../constants/first-download';
import { AccountDataService } from '../data/account-data.service';
import { DistribuidorPreferenteDataService } from '../data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../data/profile-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { inBlocks } from '../utils/lists';
import { soqlText } from '../utils/soql-text';

/**
 * Downloads accounts that the sign-in download did not contain, with their segmentations and distributors.
 * Contacts and visits are missing here, because the sign-in downloads them for all accounts.
 */
@Injectable({ providedIn: 'root' })
export class AccountDownloadService {
  private readonly accounts = inject(AccountDataService);
  private readonly distributors = inject(DistribuidorPreferenteDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly segmentations = inject(SegmentacionDataService);

  /**
   * Downloads those of the given accounts that are not on the tablet. For example, a colleague can change the front of
   * an account after the user has planned a visit there.
   */
  downloadMissing(ids: string[]): Promise<void> {
    return this.download(ids.filter((id) => !this.accounts.getAccountById(id)));
  }

  async download(ids: string[]): Promise<void> {
    const uniqueIds = [...new Set(ids)].filter(Boolean);
    for (const block of inBlocks(uniqueIds, 200))
      await Promise.all([
        this.accounts.refreshSome(this.queryFor('accounts', 'Id', block)),
        this.segmentations.refreshSome(this.queryFor('segmentacion', 'KX_fld_pdv__c', block)),
        this.distributors.refreshSome(this.queryFor('distribuidores', 'KX_fld_pdv__c', block)),
      ]);
  }

  /** Returns one of the queries of the sign-in download, but only for the given accounts. */
  private queryFor(soupName: string, idField: string, ids: string[]): string {
    const { apiName, target } = downloadsOf(this.profiles.myProfile).find(
      (download) => download.soupName === soupName,
    )!;
    const condition = `${idField} IN (${ids.map(soqlText).join()})`;
    return target.query.replace(/ from .*/i, () => ` FROM ${apiName} WHERE ${condition}`);
  }
}
