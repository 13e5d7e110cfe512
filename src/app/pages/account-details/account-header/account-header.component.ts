import { Component, computed, inject, input, resource } from '@angular/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { HttpService } from '../../../services/org/http.service';
import { reloadAfterChanges } from '../../../services/utils/reload-after-changes';
import { soqlText } from '../../../services/utils/soql-text';
import { WeeklyRoutesService } from '../../../services/visits/weekly-routes.service';
import { DistributorStateComponent } from './distributor-state/distributor-state.component';
import { OutletSegmentationComponent } from './outlet-segmentation/outlet-segmentation.component';

/**
 * Address and state of an account, in the header of its page. For points of sale, it has buttons to change the
 * segmentation.
 */
@Component({
  selector: 'app-account-header',
  templateUrl: 'account-header.component.html',
  styleUrl: 'account-header.component.css',
  imports: [DistributorStateComponent, OutletSegmentationComponent, WhenReadDirective],
})
export class AccountHeaderComponent {
  readonly account = input.required<Account>();

  private readonly accounts = inject(AccountDataService);
  private readonly http = inject(HttpService);
  private readonly routes = inject(WeeklyRoutesService);

  protected readonly types = developerNames.account;
  protected readonly type = computed(() =>
    this.accounts.getAccountType(this.account().RecordTypeId),
  );
  /** Number of weekly routes, by any user, that include the account. */
  protected readonly rutas = resource({
    params: () => (this.type() === this.types.Distribuidor ? undefined : this.account().Id),
    loader: ({ params }) => this.getRutas(params),
  });

  constructor() {
    reloadAfterChanges(this.rutas, this.routes.changeCount);
  }

  /** Fetches the number of routes. Returns undefined if the request fails. */
  private async getRutas(account: string): Promise<number | undefined> {
    try {
      const { records } = await this.http.get<{ expr0: number }>(
        `SELECT count(Id) FROM Velmo_obj_rutaPdv__c WHERE Velmo_fld_pdv__c = ${soqlText(account)}`,
      );
      return records[0].expr0;
    } catch (error) {
      console.error(error);
      return undefined;
    }
  }
}
