import { inject, Injectable } from '@angular/core';
import type { AccountFilters } from '../../../models/account-filters';
import { HttpService } from '../../../services/org/http.service';
import { soqlText } from '../../../services/utils/soql-text';

/**
 * Filters accounts by distributor, and by origin, which is the account's code in another system. This needs
 * queries to the org, because the tablet doesn't have all the necessary data. The responses are cached, so
 * that the org isn't asked again for every letter that the user types into the search field. The queries
 * don't filter by owner, because many users look after accounts that belong to a colleague.
 */
@Injectable()
export class OnlineFiltersService {
  private readonly http = inject(HttpService);
  private readonly cachedResponses = new Map<string, Promise<Set<string>>>();

  /**
   * Returns the accounts that match the selected distributor and the selected origin. Filters that are not
   * set have no effect.
   */
  async filter<T extends { id: string }>(accounts: T[], filters: AccountFilters): Promise<T[]> {
    const { distribuidor, origen, codOrigen } = filters;
    let matchingAccounts = accounts;
    if (distribuidor)
      matchingAccounts = await this.keepMatching(
        matchingAccounts,
        `SELECT KX_fld_pdv__c FROM KX_obj_relPdvDis__c WHERE KX_fld_distribuidor__c = ${soqlText(distribuidor)}`,
      );
    // Ask the org even if no account is left. If the request failed only after a change of the search text, there
    // would be no earlier filters to return to.
    if (origen)
      matchingAccounts = await this.keepMatching(
        matchingAccounts,
        `SELECT KX_fld_pdv__c FROM KX_obj_origen__c WHERE KX_fld_tipo__c = ${soqlText(origen)} AND KX_fld_id__c = ${soqlText(codOrigen)}`,
      );
    return matchingAccounts;
  }

  private async keepMatching<T extends { id: string }>(accounts: T[], soql: string): Promise<T[]> {
    let answer = this.cachedResponses.get(soql);
    if (!answer) {
      answer = this.fetchIds(soql);
      this.cachedResponses.set(soql, answer);
      answer.catch(() => this.cachedResponses.delete(soql));
    }
    const ids = await answer;
    return accounts.filter(({ id }) => ids.has(id));
  }

  private async fetchIds(soql: string): Promise<Set<string>> {
    const records = await this.http.getAll<{ KX_fld_pdv__c: string }>(soql);
    return new Set(records.map(({ KX_fld_pdv__c }) => KX_fld_pdv__c));
  }
}
