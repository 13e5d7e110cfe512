import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { SegmentationChangeService } from '../../../services/accounts/segmentation-change/segmentation-change.service';
import { AccountDataService } from '../../../services/data/account-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AccountDetailsService } from '../account-details.service';
import { AccountGastosPage } from './account-gastos/account-gastos.page';
import { AccountPoliticaComercialComponent } from './account-politica-comercial/account-politica-comercial.component';
import { AccountResegmentarPage } from './account-resegmentar/account-resegmentar.page';
import { LumaroPage, lumaroPages } from './lumaro-tabs';

/**
 * "Lumaro" tab of an account: exceptional expenses, expected volumes ("Resegmentar") and commercial policy.
 */
@Component({
  selector: 'page-account-lumaro',
  template: `
    <app-account-tabs
      *whenRead="['segmentacion']"
      class="pills"
      [tabs]="tabNames()"
      [tabSelected]="details.tabSelectedLumaro()"
      (tabEmit)="goToTabLumaro($event)"
    />
    <section>
      @switch (details.tabSelectedLumaro()) {
        @case (LumaroPage.politicaComercial) {
          <app-account-politica-comercial [account]="account()" />
        }
        @case (LumaroPage.resegmentar) {
          <page-account-resegmentar [account]="account()" />
        }
        @default {
          <page-account-gastos [account]="account()" />
        }
      }
    </section>
  `,
  host: { class: 'inner-pages' },
  imports: [
    AccountGastosPage,
    AccountPoliticaComercialComponent,
    AccountResegmentarPage,
    AccountTabsComponent,
    WhenReadDirective,
  ],
})
export class AccountLumaroPage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  private readonly accounts = inject(AccountDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly segmentations = inject(SegmentationChangeService);
  private readonly translate = inject(TranslateService);

  protected readonly LumaroPage = LumaroPage;
  private readonly segmentacion = computed(() =>
    this.segmentations.currentSegmentationOf(this.account().Id),
  );
  private readonly isDistributor = computed(
    () =>
      this.accounts.getAccountType(this.account().RecordTypeId) ===
      developerNames.account.Distribuidor,
  );
  protected readonly tabNames = computed(() =>
    lumaroPages(this.isDistributor(), this.segmentacion().KX_fld_ejecucion__c).map(
      (page) => this.translate.instant(`accountDetails.subTabs.${LumaroPage[page]}`) as string,
    ),
  );

  protected goToTabLumaro(page: LumaroPage): void {
    if (page === LumaroPage.politicaComercial && !this.segmentacion().KX_fld_opb__c)
      void this.notifications.showToast(
        'Para crear una política comercial es necesario definir el O/P/B',
      );
    else this.details.tabSelectedLumaro.set(page);
  }
}
