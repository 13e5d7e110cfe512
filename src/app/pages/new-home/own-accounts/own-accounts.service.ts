import { inject, Injectable } from '@angular/core';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { HomeRowsService } from '../home-rows.service';

/**
 * Returns the accounts for the tabs "Mis clientes" and "Mis distribuidores": the points of sale that the user
 * looks after, or all of the user's distributors.
 */
@Injectable({ providedIn: 'root' })
export class OwnAccountsService {
  private readonly accounts = inject(AccountDataService);
  private readonly rows = inject(HomeRowsService);

  dameMisCuentasMejor(recordTypeId: string): homeAccount[] {
    return this.accounts
      .getAccountsByRecordType(recordTypeId)
      .filter((account) => this.accounts.isOwn(account))
      .map((account) => this.rows.rowOf(account));
  }
}
