import { inject, Injectable } from '@angular/core';
import { DistribuidorPreferente, type Account } from '../../models/account';
import type { SincroRecord } from '../../models/pending-change';
import { isStr2IncludedInStr1 } from '../utils/texts';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/**
 * In-memory store of the distributors that serve each point of sale. One of them can be its preferred
 * distributor.
 */
@Injectable({ providedIn: 'root' })
export class DistribuidorPreferenteDataService extends RecordStore<DistribuidorPreferente> {
  readonly apiName = 'KX_obj_relPdvDis__c';
  protected readonly type = DistribuidorPreferente;

  readonly setDistPref = this.set;
  readonly getDistPref = this.list;

  private readonly accounts = inject(AccountDataService);

  getDistPrefByAccount(idAccount: string): DistribuidorPreferente[] {
    return this.findBy('KX_fld_pdv__c', idAccount).filter(isAlive);
  }

  getDistribuidorPreferenteByAccount(idAccount: string): DistribuidorPreferente | undefined {
    return this.getDistPrefByAccount(idAccount).find((relation) => relation.KX_fld_preferente__c);
  }

  /**
   * Returns the preferred distributor of a point of sale. If there is none, returns a record with the name
   * "Sin distribuidor preferente", for lists that always show a name.
   */
  getDistPreferenteByAccount(idAccount: string): DistribuidorPreferente {
    return (
      this.getDistribuidorPreferenteByAccount(idAccount) ??
      new DistribuidorPreferente({ KX_fld_nombreDistribuidor__c: 'Sin distribuidor preferente' })
    );
  }

  getDistribuidorLumaroByAccount(accId: string): DistribuidorPreferente | undefined {
    return this.getDistPrefByAccount(accId).find(
      (relation) => relation.Lum_fld_disLumaro__c === true,
    );
  }

  /**
   * Searches for distributors whose name contains the text, and returns their relations to points of sale.
   */
  getDistPrefByName(name: string): DistribuidorPreferente[] {
    return this.accounts
      .getAccountsDis()
      .filter((distributor) => isStr2IncludedInStr1(distributor.Name, name))
      .flatMap(({ Id }) => this.findBy('KX_fld_distribuidor__c', Id))
      .filter(isAlive);
  }

  /** Returns the account of a distributor. The function's name is misleading: it does not return a name. */
  getDistPrefName(idDist: string): Account | undefined {
    return this.accounts.getAccountById(idDist);
  }

  getDistPrefAccount(dist: DistribuidorPreferente): Account | undefined {
    return this.accounts.getAccountById(dist.KX_fld_distribuidor__c);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Distribuidor preferente', ({ KX_fld_pdv__c }) =>
      this.accounts.getAccountName(KX_fld_pdv__c),
    );
  }
}
