import { Component, computed, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent, IonHeader, type ViewDidEnter } from '@ionic/angular';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { IconButtonComponent } from '../../components/basics/icon-button.component';
import { leaveDeletedRecord } from '../../components/basics/leave-deleted-record';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { developerNames } from '../../constants/codes';
import { flechaAtras } from '../../constants/pictures';
import type { StoreName } from '../../constants/store-names';
import { AccountDataService } from '../../services/data/account-data.service';
import { lookup } from '../../services/data/lookup';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { type AccountView, ScreensService } from '../../services/screen/screens.service';
import { onTabletBack } from '../../services/screen/tablet-back-button';
import { TradeRefreshService } from '../../services/trade/trade-refresh.service';
import { AccountDetailsService } from './account-details.service';
import { AccountHeaderComponent } from './account-header/account-header.component';
import { accountPages, preloadTabs } from './account-tabs';
import { LazyPageComponent } from './lazy-page.component';

/** Page of a point of sale or distributor. `account-tabs` defines its tabs. */
@Component({
  selector: 'page-account-details',
  templateUrl: 'account-details.page.html',
  styleUrl: 'account-details.page.css',
  imports: [
    AccountHeaderComponent,
    AccountTabsComponent,
    IconButtonComponent,
    IonContent,
    IonHeader,
    LazyPageComponent,
    WhenReadDirective,
  ],
  providers: [AccountDetailsService],
})
export class AccountDetailsPage implements ViewDidEnter {
  protected readonly flechaAtras = flechaAtras;
  protected readonly details = inject(AccountDetailsService);
  private readonly accounts = inject(AccountDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly notifications = inject(NotificationsService);
  private readonly profiles = inject(ProfileDataService);
  private readonly screens = inject(ScreensService);
  private readonly tradeRefresh = inject(TradeRefreshService);
  private readonly url = inject(Router).url;
  private isRefreshed = false;

  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;
  private readonly id = this.parameters.get('id') ?? '';
  protected readonly account = lookup(() => this.accounts.getAccountById(this.id));
  /**
   * Downloads that must have succeeded before the page is shown. If the account isn't found, these are the
   * downloads of accounts, because one of them may have failed.
   */
  protected readonly stores = computed<StoreName[]>(() =>
    this.account() ? ['recordType'] : ['accounts', 'distribuidoresGCC'],
  );
  protected readonly isRead = computed(() => this.downloads.isComplete(...this.stores()));
  private readonly type = computed(() =>
    this.accounts.getAccountType(this.account()?.RecordTypeId ?? ''),
  );
  protected readonly code = computed(() =>
    this.type() === developerNames.account.Distribuidor
      ? this.account()?.KX_fld_disId__c
      : this.account()?.KX_fld_id__c,
  );
  protected readonly tabs = computed(() => this.details.pages().filter(({ name }) => name));
  protected readonly tabNames = computed(() => this.tabs().map(({ name }) => name!));
  protected readonly tabSelected = computed(() =>
    this.tabs().findIndex((tab) => tab === this.details.tab()),
  );

  constructor() {
    void preloadTabs();
    const openingEffect = effect(() => {
      if (!this.isRead()) return;
      openingEffect.destroy();
      untracked(() => this.open());
    });
    onTabletBack(() => this.details.goBack());
    leaveDeletedRecord(this.accounts, this.id, () => this.screens.goBackFrom(this.url));
  }

  private open(): void {
    const account = this.account();
    if (!account) {
      void this.leave();
      return;
    }
    this.details.pages.set(accountPages(this.type(), account, this.profiles.isGCA));
    const view = this.parameters.get('tabInicial') as AccountView | null;
    if (view) this.details.segmentSelected.set(view);
    // A link to the PICOS tab always opens its first page, the assortment. Without a link, the tab opens the
    // page that the user last looked at.
    if (view === 'picos') this.details.tabSelectedPicos.set(0);
    if (!this.profiles.isGCC) void this.details.obtenerOpbVolumenPotencial(account.Id);
  }

  /**
   * Refreshes trade-marketing data the first time the page appears, and the open trade condition each time, because
   * colleagues change both during the day. Starts after the account page is on screen, so that the requests of the
   * page itself are sent first.
   */
  ionViewDidEnter(): void {
    if (!this.isRefreshed) void this.tradeRefresh.refreshData();
    this.isRefreshed = true;
    this.details.pageEntered.next();
  }

  protected segmentChanged(view: AccountView, accountId: string): void {
    this.details.selectMainTab(view);
    if (view === 'planes') void this.details.gotToPlanes(accountId);
  }

  protected async goBack(): Promise<void> {
    if (!this.details.goBack()) await this.screens.goBackFrom(this.url);
  }

  private async leave(): Promise<void> {
    await this.notifications.showAlertAceptar(
      'Aviso',
      'Esta cuenta no se encuentra entre las suyas.',
    );
    // The message about the missing account also closes if the user leaves the page with the browser's back
    // button. `goBack` does nothing in that case.
    await this.goBack();
  }
}
