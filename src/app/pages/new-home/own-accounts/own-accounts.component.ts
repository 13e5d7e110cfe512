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

/** The user's own points of sale, or his distributors. */
@Component({
  selector: 'app-own-accounts',
  templateUrl: 'own-accounts.component.html',
  imports: [AccountCardComponent, AccountListComponent],
})
export class OwnAccountsComponent implements OnInit {
  /** "KX_rt_pdv" or "KX_rt_distribuidor". */
  readonly type = input.required<string>();

  protected readonly list = inject(AccountListService);
  private readonly accounts = inject(AccountDataService);
  private readonly own = inject(OwnAccountsService);
  private readonly profiles = inject(ProfileDataService);

  constructor() {
    const downloads = inject(DownloadsService);
    const isSegmented = computed(() => downloads.isRead('segmentacion'));
    if (isSegmented()) return;
    // Their fronts and channels come later.
    effect(() => {
      if (isSegmented()) untracked(() => void this.list.renew(this.getAccounts()));
    });
  }

  ngOnInit(): void {
    const isOutlets = this.type() === developerNames.account.Pdv;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (this.profiles.isPro)
      this.list.setFiltersOfTab({ checkDesBotella: isOutlets ? 'Si' : 'No' });
    this.list.showByMarks(this.getAccounts());
  }

  private getAccounts(): homeAccount[] {
    return this.own.dameMisCuentasMejor(this.accounts.typeId(this.type()));
  }
}
