import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectorRef, Component, computed, inject } from '@angular/core';
import { IonContent, IonSearchbar, type ViewWillEnter } from '@ionic/angular';
import { FiltrarCuentasModalComponent } from '../../components/accounts/filtrar-cuentas-modal/filtrar-cuentas-modal.component';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { IconButtonComponent } from '../../components/basics/icon-button.component';
import { LoadingModalPage } from '../../components/basics/loading-modal/loading-modal.page';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { DownloadErrorComponent } from '../../components/basics/when-read.directive';
import { imgFilterListWhite, imgNotificationsWhite, imgSincro } from '../../constants/pictures';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { HiddenFieldsService } from '../../services/org/hidden-fields.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/screen/network.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { Stores } from '../../services/screen/stores';
import { TodayService } from '../../services/screen/today.service';
import { WebviewService } from '../../services/screen/webview.service';
import { AccountListService } from './account-list/account-list.service';
import { OnlineFiltersService } from './account-list/online-filters.service';
import type { SortKey } from './account-list/sort-accounts';
import { DuplicatesService } from './duplicates.service';
import { tabsOf, type HomeTab } from './home-tabs';
import { WeekAccountsService } from './week-accounts/week-accounts.service';
import { WeekPanelComponent } from './week-panel/week-panel.component';
import { WiderPerimeterService } from './wider-perimeter/wider-perimeter.service';

/** "Mis cuentas", the home page: lists of accounts in tabs, and a panel with the visits of the week. */
@Component({
  selector: 'page-new-home',
  templateUrl: 'new-home.page.html',
  styleUrl: 'new-home.page.css',
  imports: [
    AccountTabsComponent,
    IconButtonComponent,
    IonContent,
    IonSearchbar,
    NgComponentOutlet,
    PageHeaderComponent,
    DownloadErrorComponent,
    WeekPanelComponent,
  ],
  // Services that belong to the home page, not to one of its tabs. Therefore, they keep their data when the
  // user selects another tab.
  providers: [AccountListService, OnlineFiltersService, WeekAccountsService, WiderPerimeterService],
})
export class NewHomePage implements ViewWillEnter {
  private readonly accounts = inject(AccountDataService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly alertas = inject(AlertasDataService);
  private readonly duplicates = inject(DuplicatesService);
  private readonly hidden = inject(HiddenFieldsService);
  private readonly links = inject(EnlaceDataService);
  private readonly screens = inject(ScreensService);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);
  private readonly profiles = inject(ProfileDataService);
  private readonly stores = inject(Stores);
  private readonly today = inject(TodayService);
  private readonly webview = inject(WebviewService);
  private readonly week = inject(WeekAccountsService);
  protected readonly list = inject(AccountListService);
  protected readonly downloads = inject(DownloadsService);

  protected readonly pictures = { imgFilterListWhite, imgNotificationsWhite, imgSincro };
  /** Tabs that the user can see. A tab that opens a link appears once the links are downloaded. */
  protected readonly tabs = computed(() => tabsOf(this.profiles, this.links));
  protected readonly labels = computed(() => this.tabs().map(({ label }) => label));
  protected tab = this.tabs()[0];
  /** Sort order that the user has last selected in each tab. Returning to the tab restores it. */
  private readonly sortOrders = new Map<HomeTab, SortKey | ''>();
  /**
   * Number on the bell button: alerts that nobody has answered yet. GCA users answer all alerts, and other
   * users only alerts about new points of sale.
   */
  protected readonly alertasCampanaSinRespuesta = computed(
    () =>
      this.alertas
        .getAlertasCampanaSinRespuesta()
        .filter(
          ({ RecordType }) =>
            this.profiles.isGCA || RecordType.DeveloperName === 'Velmo_rt_aperturas',
        ).length,
  );

  /** Names of the fields and objects that the user's profile can't access. */
  protected readonly hiddenFields = computed(() => [...this.hidden.names()].join(', '));

  constructor() {
    this.list.ownTabs = this.tabs()
      .filter(({ canMerge }) => canMerge)
      .map((tab) => ({ label: tab.label, search: () => this.searchIn(tab) }));
  }

  ionViewWillEnter(): void {
    this.today.refresh();
    this.week.retryFailure();
  }

  protected isRead({ stores }: HomeTab): boolean {
    return !stores || this.downloads.isComplete(...stores);
  }

  protected setTab(tab: HomeTab): void {
    if (tab.link) return void this.webview.openSafari(this.links.getEnlaceByName(tab.link));
    this.sortOrders.set(this.tab, this.list.ordenadoPor);
    this.list.reset(tab.orderBy, this.sortOrders.get(tab));
    this.tab = tab;
  }

  protected onInput(text: string): void {
    this.list.inputSearchbar = text;
    void this.list.search();
  }

  protected async clickFiltro(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarCuentasModalComponent, {
      filtros: this.list.dialogFilters,
      distribuidorSelect: this.accounts
        .getAccountsDis()
        .map(({ Id, Name }) => ({ value: Id, label: Name })),
    });
    if (!filtros) return;
    this.list.setFilters(filtros);
    await this.list.search();
  }

  protected deduplicar(): Promise<void> {
    return this.duplicates.deduplicar(this.list.all);
  }

  private searchIn(tab: HomeTab): void {
    this.setTab(tab);
    // Render the new tab before the search, because its component fills the list with the accounts of the
    // tab. The search then reduces this list.
    this.changeDetector.detectChanges();
    void this.list.search();
  }

  /**
   * Opens the dialog that shows whether changes are still being saved. There is nothing else to synchronize,
   * because every change is sent to the org as soon as the user saves it.
   */
  protected async onManualSynch(): Promise<void> {
    if (this.network.networkStatus === ConnectionStatusEnum.Online)
      await this.notifications.openModal(
        LoadingModalPage,
        {},
        { isReadOnly: !this.stores.isSaving },
      );
    else
      await this.notifications.showAlertAceptar(
        'Sin conexión',
        'Ahora mismo no estas conectado a Internet, intentelo más tarde',
      );
  }

  protected goToAlertas(): void {
    this.screens.openAlerts();
  }
}
