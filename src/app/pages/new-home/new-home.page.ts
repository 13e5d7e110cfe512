import { Component, ElementRef, inject, viewChild, type OnInit } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonHeader,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonSearchbar,
  IonToolbar,
  NavController,
} from '@ionic/angular';
import { AccountTabsComponent } from '../../components/account-tabs/account-tabs.component';
import { NewActivityService } from '../../components/add-activity-modal/new-activity.service';
import { FiltrarCuentasModalComponent } from '../../components/filtrar-cuentas-modal/filtrar-cuentas-modal.component';
import { IconButtonComponent } from '../../components/icon-button.component';
import { InfoModalComponent } from '../../components/info-modal/info-modal.component';
import { SelectInputComponent } from '../../components/inputs/select-input/select-input.component';
import { developerNames } from '../../constants/codes';
import { imgFilterListWhite, imgNotificationsWhite, imgSincro } from '../../constants/pictures';
import type { Account } from '../../models/account';
import type { Event } from '../../models/event';
import type { homeAccount } from '../../models/home-account';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/network.service';
import { NotificationsService } from '../../services/notifications.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { WebviewService } from '../../services/webview.service';
import { LoadingModalPage } from '../loading-modal/loading-modal.page';
import { AccountListService } from './account-list.service';
import { AccountCardComponent } from './account-card/account-card.component';
import { DuplicatesService } from './duplicates.service';
import { HomeListsService } from './home-lists.service';
import { OnlineFiltersService } from './online-filters.service';
import { sortAccounts } from './sort-accounts';
import { WeekPanelComponent } from './week-panel/week-panel.component';
import { PerimeterCardComponent } from './wider-perimeter/perimeter-card/perimeter-card.component';
import {
  WiderPerimeterService,
  type PerimeterChange,
} from './wider-perimeter/wider-perimeter.service';
import { workingWeek } from './working-week';

const { profile: profiles, account: accountTypes } = developerNames;

/** Places of the tabs. What the last one is depends on the profile. */
const Tab = { Week: 0, Outlets: 1, Distributors: 2, Last: 3 };

const byName = { value: 'nombre', label: 'Nombre PDV' };
const byDay = { value: 'fecha', label: 'Fecha' };
const byFigures = [
  { value: 'volumen', label: 'Volumen' },
  { value: 'tasaDeFuga', label: 'Tasa de Fuga' },
  { value: 'cumplimientoPicos', label: 'Cumplimiento de Picos' },
];

/** "Mis cuentas": the week's visits, the user's own accounts, and those that he can take over. */
@Component({
  selector: 'page-new-home',
  templateUrl: 'new-home.page.html',
  styleUrl: 'new-home.page.css',
  imports: [
    AccountCardComponent,
    AccountTabsComponent,
    IconButtonComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonSearchbar,
    IonToolbar,
    PerimeterCardComponent,
    SelectInputComponent,
    WeekPanelComponent,
  ],
  providers: [AccountListService, OnlineFiltersService, WiderPerimeterService],
})
export class NewHomePage implements OnInit {
  private readonly accountStore = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly links = inject(EnlaceDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly lists = inject(HomeListsService);
  private readonly duplicates = inject(DuplicatesService);
  private readonly newActivity = inject(NewActivityService);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);
  private readonly navigation = inject(NavController);
  protected readonly list = inject(AccountListService);
  protected readonly perimeter = inject(WiderPerimeterService);

  protected readonly pictures = { imgFilterListWhite, imgNotificationsWhite, imgSincro };
  protected readonly Tab = Tab;

  private readonly isGCA = inject(ProfileDataService).myProfile === profiles.GCA;
  private readonly recordTypePDV = this.accountStore.typeId(accountTypes.Pdv);
  protected readonly recordTypeDis = this.accountStore.typeId(accountTypes.Distribuidor);
  protected readonly tabs = this.getTabs();
  protected readonly week = workingWeek(new Date());
  protected readonly alertasCampanaSinRespuesta = this.countAlerts(inject(AlertasDataService));

  protected tabSelected = Tab.Week;
  protected orderBy = [byName, byDay, ...byFigures];
  private listaSemana: homeAccount[] = [];
  /** Before, an empty week means nothing. */
  protected isWeekKnown = false;

  private readonly weekPanel = viewChild.required(WeekPanelComponent);
  private readonly scrolled = viewChild.required<ElementRef<HTMLElement>>('scrolled');

  async ngOnInit(): Promise<void> {
    const semana = await this.lists.reloadAccounts(this.week.days);
    this.listaSemana = sortAccounts(semana, byDay.value);
    this.isWeekKnown = true;
    if (this.tabSelected !== Tab.Week) return;
    this.list.ordenadoPor = byDay.value;
    this.list.show(this.listaSemana);
  }

  protected async setTab(index: number): Promise<void> {
    // The tab with the link gives the list on show these options too.
    this.orderBy = [byName, ...byFigures];
    this.list.restart();
    if (index === Tab.Last && this.isGCA) return this.miEjecucion();

    if (this.tabSelected === Tab.Week) this.listaSemana = this.list.all;
    this.tabSelected = index;
    this.scrollToTop();
    if (index === Tab.Week) {
      this.orderBy.push(byDay);
      // What the other tabs leave out belongs to the week.
      this.list.setFilters({ checkBloqueado: '', checkDesBotella: '' });
      this.list.show(this.listaSemana);
    } else if (index === Tab.Last) {
      this.list.show([]);
      await this.loadPerimeter();
    } else {
      this.loadOwnAccounts(index === Tab.Outlets);
    }
  }

  protected async onInput(text: string): Promise<void> {
    this.list.inputSearchbar = text;
    await this.list.search();
    this.scrollToTop();
  }

  protected async clickFiltro(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarCuentasModalComponent, {
      filtros: this.list.filtros,
      distribuidorSelect: this.accountStore
        .getAccountsDis()
        .map(({ Id, Name }) => ({ value: Id, label: Name })),
    });
    if (!filtros) return;
    this.list.setFilters(filtros);
    await this.list.search();
    this.scrollToTop();
  }

  protected ordenarPor(key: string): void {
    this.list.sort(key);
    this.scrollToTop();
  }

  /** A heading above the first visit of a day. Sorted in another way, the week has several of a day. */
  protected getTituloDia(index: number): string {
    const { accounts } = this.list;
    const { fecha } = accounts[index];
    return fecha === accounts[index - 1]?.fecha
      ? ''
      : this.dates.getStringFromDateWithFormat(fecha, 'LLLL');
  }

  /** At the very end nothing more is promised. */
  protected doInfiniteDown(scroll: IonInfiniteScroll): void {
    const isWhole = this.list.sliceMax >= this.list.accounts.length;
    setTimeout(
      () => {
        if (!isWhole) this.list.sliceMax += 10;
        void scroll.complete();
      },
      isWhole ? 0 : 1000,
    );
  }

  protected goToAccount(id: string): void {
    void this.navigation.navigateForward(['/account-detail', id]);
  }

  protected goToAlertas(): void {
    void this.navigation.navigateForward('/notifications');
  }

  protected chooseVisit(visit: Event): void {
    const activity = this.events.getEventById(visit.Id);
    if (!activity) return;
    void this.navigation.navigateForward([
      '/activity-details',
      { activity: JSON.stringify(activity), home: true, tabInicial: 0 },
    ]);
  }

  /** Every change was sent when it was saved, so there is only waiting to show. */
  protected async onManualSynch(): Promise<void> {
    if (this.network.networkStatus === ConnectionStatusEnum.Online)
      await this.notifications.openModal(LoadingModalPage);
    else
      await this.notifications.showAlertAceptar(
        'Sin conexión',
        'Ahora mismo no estas conectado a Internet, intentelo más tarde',
      );
  }

  /** What can be done with an account without opening it. */
  protected async extraInfo(row: homeAccount): Promise<void> {
    const account = this.accountStore.getAccountById(row.id);
    if (!account) return;
    const action = await this.notifications.openModal(InfoModalComponent, {
      account,
      semana: this.tabSelected === Tab.Week,
    });
    if (action === 'activity') await this.addActivity(account);
    if (action === 'deduplicado') row.value = !row.value;
  }

  protected deduplicar(): Promise<void> {
    return this.duplicates.deduplicar(this.list.all);
  }

  protected async descargar(): Promise<void> {
    if (await this.perimeter.filter()) this.list.show(this.perimeter.allCuentas);
  }

  /** The account leaves the list once it belongs to the user. */
  protected async change(account: homeAccount, change: PerimeterChange): Promise<void> {
    if (await this.perimeter.change(account, change)) this.list.remove(account.id);
  }

  private async addActivity(account: Account): Promise<void> {
    const isOutlet = account.RecordTypeId === this.recordTypePDV;
    const visit = await this.newActivity.plan({
      page: isOutlet ? 'select-data' : 'select-activity',
      accountId: account.Id,
    });
    if (visit) this.weekPanel().reload();
  }

  private miEjecucion(): Promise<void> {
    return this.webview.openSafari(this.links.getEnlaceByName('powerBi'));
  }

  private loadOwnAccounts(isOutlets: boolean): void {
    this.list.setFilters({ checkBloqueado: 'No' });
    if (this.perimeter.isPro) this.list.setFilters({ checkDesBotella: isOutlets ? 'Si' : 'No' });
    this.list.showByMarks(
      this.lists.dameMisCuentasMejor(isOutlets ? this.recordTypePDV : this.recordTypeDis),
    );
  }

  /** A promoter does not see at first what is marked for closing; a GCC user does. */
  private async loadPerimeter(): Promise<void> {
    await this.perimeter.load();
    const { allCuentas, isPro } = this.perimeter;
    if (!allCuentas.length || this.tabSelected !== Tab.Last) return;
    this.list.setFilters({ checkBloqueado: 'No' });
    if (isPro) this.list.setFilters({ checkDesBotella: 'No' });
    this.list.show(allCuentas, isPro ? allCuentas.filter(({ baja }) => !baja) : allCuentas);
  }

  private scrollToTop(): void {
    this.scrolled().nativeElement.scrollTop = 0;
  }

  private getTabs(): string[] {
    if (!this.isGCA) return ['Mi Semana', 'Mis Clientes', 'Mis distribuidores', 'Ver todo'];
    const tabs = ['Mi Semana', 'Mis clientes', 'Mis distribuidores'];
    return this.links.getEnlaceByName('powerBi') ? [...tabs, 'Mi ejecución'] : tabs;
  }

  /** Campaigns that wait for an answer. A GCA user answers for all of them, the others for openings. */
  private countAlerts(alertas: AlertasDataService): number {
    return alertas
      .getAlertasCampanaSinRespuesta()
      .filter(({ RecordType }) => this.isGCA || RecordType.DeveloperName === 'Velmo_rt_aperturas')
      .length;
  }
}
