import { Component, computed, effect, inject, input, untracked, type OnInit } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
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

  constructor() {
    const downloads = inject(DownloadsService);
    // Update the list in two cases: a failed download of the segmentations was repeated, or the user has
    // added an account to their perimeter.
    const hasSegmentations = computed(() => downloads.isComplete('segmentacion'));
    const accountCount = computed(
      () => this.ownAccounts.list(this.accounts.recordTypeIdOf(this.type())).length,
    );
    let previous: { isComplete: boolean; count: number } | undefined;
    effect(() => {
      const current = { isComplete: hasSegmentations(), count: accountCount() };
      const hasNewSegmentations = current.isComplete !== previous?.isComplete;
      if (previous && (hasNewSegmentations || current.count > previous.count))
        untracked(() => this.refresh(hasNewSegmentations));
      previous = current;
    });
  }

  ngOnInit(): void {
    const isOutlets = this.type() === developerNames.account.Pdv;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (this.profiles.isPro)
      this.list.setFiltersOfTab({ checkDesBotella: isOutlets ? 'Si' : 'No' });
    this.list.showFiltered(this.getAccounts());
  }

  /**
   * Updates the list. Accounts stay marked as duplicates. Their cards are only replaced if they have new data,
   * because the user may be tapping one of them.
   */
  private refresh(haveNewData: boolean): void {
    const listedAccounts = new Map(this.list.all.map((account) => [account.id, account]));
    const accounts = this.getAccounts().map((account) => {
      const listedAccount = listedAccounts.get(account.id);
      if (!listedAccount) return account;
      return haveNewData ? { ...account, value: listedAccount.value } : listedAccount;
    });
    void this.list.refresh(accounts, () => this.list.showFiltered(accounts));
  }

  private getAccounts(): homeAccount[] {
    return this.ownAccounts.dameMisCuentasMejor(this.accounts.recordTypeIdOf(this.type()));
  }
}
