import { inject, Injectable } from '@angular/core';
import type { AccountFilters } from '../../../models/account-filters';
import { UserDataService } from '../../../services/data/user-data.service';
import { HttpService } from '../../../services/http.service';
import { soqlText } from '../../../services/utils/soql-text';

/** Filters that only the org can answer. It is asked once, and not again at every letter of a search. */
@Injectable()
export class OnlineFiltersService {
  private readonly http = inject(HttpService);
  private readonly users = inject(UserDataService);
  private readonly answers = new Map<string, Promise<Set<string>>>();

  /** Keeps the points of sale of the chosen distributor and of the given origin. */
  async filter<T extends { id: string }>(accounts: T[], filters: AccountFilters): Promise<T[]> {
    const { distribuidor, origen, codOrigen } = filters;
    let found = accounts;
    if (distribuidor) found = await this.keep(found, this.getDistrFiltr(distribuidor));
    if (origen && found.length)
      found = await this.keep(found, this.getOrigenFiltr(origen, codOrigen));
    return found;
  }

  /** A promoter works with the points of sale of his managers. */
  private getDistrFiltr(distributor: string): string {
    const user = this.users.getMyUser();
    const owner =
      user?.Velmo_fld_gestorPromotor__c === 'GC' ? 'OwnerId' : 'Owner.KX_fld_Promotor__r.Id';
    return `SELECT KX_fld_pdv__c FROM KX_obj_relPdvDis__c WHERE KX_fld_distribuidor__c = ${soqlText(distributor)} AND KX_fld_pdv__r.${owner} = ${soqlText(user?.Id ?? '')}`;
  }

  private getOrigenFiltr(type: string, code: string): string {
    return `SELECT KX_fld_pdv__c FROM KX_obj_origen__c WHERE KX_fld_tipo__c = ${soqlText(type)} AND KX_fld_pdv__r.OwnerId = ${soqlText(this.users.userId)} AND KX_fld_id__c = ${soqlText(code)}`;
  }

  private async keep<T extends { id: string }>(accounts: T[], soql: string): Promise<T[]> {
    let answer = this.answers.get(soql);
    if (!answer) {
      answer = this.ask(soql);
      this.answers.set(soql, answer);
      answer.catch(() => this.answers.delete(soql));
    }
    const ids = await answer;
    return accounts.filter(({ id }) => ids.has(id));
  }

  private async ask(soql: string): Promise<Set<string>> {
    const records = await this.http.getAll<{ KX_fld_pdv__c: string }>(soql);
    return new Set(records.map(({ KX_fld_pdv__c }) => KX_fld_pdv__c));
  }
}
