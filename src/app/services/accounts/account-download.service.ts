import { inject, Injectable } from '@angular/core';
import { downloadsOf } from '../../constants/first-download';
import type { Row } from '../../models/record';
import { AccountDataService } from '../data/account-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { DistribuidorPreferenteDataService } from '../data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../data/profile-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { isObjectHidden } from '../org/hidden-fields.service';
import { HttpService } from '../org/http.service';
import { inBlocks } from '../utils/lists';
import { soqlText } from '../utils/soql-text';

/**
 * Downloads single accounts and the records that belong to them: accounts that the sign-in download did not contain,
 * and those that colleagues may have changed since.
 */
@Injectable({ providedIn: 'root' })
export class AccountDownloadService {
  private readonly accounts = inject(AccountDataService);
  private readonly http = inject(HttpService);
  private readonly profiles = inject(ProfileDataService);
  /** In-memory stores by the name of their download, each with the field that contains the ID of the account. */
  private readonly stores = {
    accounts: { store: this.accounts, idField: 'Id' },
    segmentacion: { store: inject(SegmentacionDataService), idField: 'KX_fld_pdv__c' },
    distribuidores: { store: inject(DistribuidorPreferenteDataService), idField: 'KX_fld_pdv__c' },
    contacts: { store: inject(ContactDataService), idField: 'AccountId' },
  };

  /**
   * Downloads those of the given accounts that are not on the tablet. For example, a colleague can change the front of
   * an account after the user has planned a visit there.
   */
  downloadMissing(ids: string[]): Promise<void> {
    return this.download(ids.filter((id) => !this.accounts.getAccountById(id)));
  }

  /**
   * Downloads accounts and the records in the given stores that belong to them. If one of the requests fails, stores
   * nothing. By default, leaves out the contacts, because the sign-in downloads them for all accounts.
   */
  async download(
    ids: string[],
    names: (keyof typeof this.stores)[] = ['accounts', 'segmentacion', 'distribuidores'],
  ): Promise<void> {
    const uniqueIds = [...new Set(ids)].filter(Boolean);
    for (const block of inBlocks(uniqueIds, 200)) {
      const responses = Promise.all(names.map((name) => this.fetch(name, block)));
      await Promise.all(
        names.map((name, index) =>
          this.stores[name].store.refreshSome(responses.then((rows) => rows[index])),
        ),
      );
    }
  }

  /**
   * Runs one of the queries of the sign-in download, but only for the given accounts. Returns no rows if the user's
   * profile can't access the object.
   */
  private async fetch(name: keyof typeof this.stores, ids: string[]): Promise<Row[]> {
    const { apiName, target } = downloadsOf(this.profiles.myProfile).find(
      ({ soupName }) => soupName === name,
    )!;
    const condition = `${this.stores[name].idField} IN (${ids.map(soqlText).join()})`;
    const soql = target.query.replace(/ from .*/i, () => ` FROM ${apiName} WHERE ${condition}`);
    try {
      return await this.http.getAll(soql);
    } catch (error) {
      if (isObjectHidden(error)) return [];
      throw error;
    }
  }
}
