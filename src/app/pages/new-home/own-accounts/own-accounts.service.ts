import { inject, Injectable } from '@angular/core';
import type { Account } from '../../../models/account';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { HomeRowsService } from '../home-rows.service';

/**
 * Returns the accounts for the tabs "Mis clientes" and "Mis distribuidores": the points of sale that the user
 * looks after, or all of the user's distributors.
 */
@Injectable({ providedIn: 'root' })
export class OwnAccountsService {
  private readonly accounts = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly rows = inject(HomeRowsService);

  dameMisCuentasMejor(recordTypeId: string): homeAccount[] {
    return this.accounts
      .getAccountsByRecordType(recordTypeId)
      .filter((account) => this.isOwn(account))
      .map((account) => this.rows.rowOf(account));
  }

  private isOwn(account: Account): boolean {
    if (!this.accounts.isPdv(account)) return true;
    if (this.profiles.isPro) return account.KX_fld_desarrollo__c;
    const front = this.segmentations.getSegmentacionByPdv(account.Id).KX_fld_frente__c;
    return !this.profiles.isGCC || front === 'KM' || front === 'CB';
  }
}
