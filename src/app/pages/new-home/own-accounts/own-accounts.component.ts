import { Component, effect, inject, input, untracked, type OnInit } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { AccountCardComponent } from '../account-card/account-card.component';
import { AccountListComponent } from '../account-list/account-list.component';
import { AccountListService } from '../account-list/account-list.service';
import { OwnAccountsService } from './own-accounts.service';

/** Tab "Mis clientes" with the points of sale that the user looks after, or tab "Mis distribuidores". */
@Component({
  selector: 'app-own-accounts',
  templateUrl: 'own-accounts.component.html',
  imports: [AccountCardComponent, AccountListComponent],
})
export class OwnAccountsComponent implements OnInit {
  /** Record type of the accounts: "KX_rt_pdv" or "KX_rt_distribuidor". */
  readonly type = input.required<string>();

  protected readonly list = inject(AccountListService);
  private readonly accounts = inject(AccountDataService);
  private readonly ownAccounts = inject(OwnAccountsService);
  private readonly profiles = inject(ProfileDataService);
  /** Accounts that the list has shown since the user has opened the tab, by their ID. */
  private readonly rows = new Map<string, homeAccount>();

  constructor() {
    // Fill the list, and update it whenever an account or its segmentation has changed.
    effect(() => {
      const accounts = this.ownAccounts
        .dameMisCuentasMejor(this.accounts.recordTypeIdOf(this.type()))
        .map((account) => this.updateRow(account));
      untracked(() => void this.list.refresh(accounts, () => this.list.showFiltered(accounts)));
    });
  }

  ngOnInit(): void {
    const isOutlets = this.type() === developerNames.account.Pdv;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (this.profiles.isPro)
      this.list.setFiltersOfTab({ checkDesBotella: isOutlets ? 'Si' : 'No' });
  }

  /**
   * Changes the existing row of an account instead of replacing it. The account then stays marked as a
   * duplicate, and its card stays in place, because the user may be tapping it.
   */
  private updateRow(account: homeAccount): homeAccount {
    const row = this.rows.get(account.id) ?? account;
    this.rows.set(account.id, Object.assign(row, account, { value: row.value }));
    return row;
  }
}
