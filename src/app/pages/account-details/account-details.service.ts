import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { optionsOf } from '../../components/basics/inputs/select-input/select-option';
import type { ListedExpense } from '../../models/expense';
import type { SalidaPYL } from '../../models/policy';
import type { InformeVentas } from '../../models/potential-volume';
import type { TradeCondition } from '../../models/trade-condition';
import { HttpService } from '../../services/org/http.service';
import { LoadingService } from '../../services/screen/loading.service';
import type { AccountView } from '../../services/screen/screens.service';
import { Stores } from '../../services/screen/stores';
import { WebviewService } from '../../services/screen/webview.service';
import { Ph1Service } from '../../services/trade/ph1.service';
import { once } from '../../services/utils/once';
import { soqlText } from '../../services/utils/soql-text';
import type { AccountPage } from './account-tabs';

export enum VolumePage {
  General,
  Potential,
  TradeConditions,
  ProfitAndLoss,
  TradeConditionDetails,
  SalesReport,
}

/**
 * Pages to which the back button returns, by the page that the user leaves. For example, it returns from a
 * trade condition to the list of conditions.
 */
const parentPages: Partial<Record<VolumePage, VolumePage>> = {
  [VolumePage.TradeConditionDetails]: VolumePage.TradeConditions,
  [VolumePage.SalesReport]: VolumePage.Potential,
};

/**
 * Remembers the page that the user last opened in the PICOS tab, such as "Calidad". For the next account, the
 * tab opens the same page.
 */
@Injectable({ providedIn: 'root' })
class LastPicosTabService {
  /**
   * Index of the selected page in the PICOS tab: 0 is "Surtido" (assortment), 1 "Propuesta de Valor" (brand
   * elements), 2 "Calidad" (quality).
   */
  readonly selected = signal(0);

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.selected.set(0);
  }
}

/**
 * State that an account page shares with its tabs. Several account pages can be open on top of each other, so
 * each of them has its own instance. The account itself is an input of each tab.
 */
@Injectable()
export class AccountDetailsService {
  /** Emits each time the account page appears. The page stays open if the user leaves it by the menu. */
  readonly pageEntered = new Subject<void>();
  /** Pages of the account that the current user can open. */
  readonly pages = signal<AccountPage[]>([]);
  /**
   * Page of the account that was requested last, for example by a tap on a tab. Setting this signal opens the
   * page.
   */
  readonly segmentSelected = signal<AccountView>('vision');
  /**
   * Page on screen: the requested one, or the first page if the requested one isn't available for the account
   * and the user.
   */
  readonly currentPage = computed(
    () => this.findPage(this.segmentSelected()) ?? this.pages().at(0),
  );
  /**
   * Selected tab. Some pages have no tab of their own. While one of them is open, the tab from which it was
   * opened stays selected.
   */
  readonly tab = linkedSignal<AccountPage | undefined, AccountPage | undefined>({
    source: this.currentPage,
    computation: (page, previous) => (page?.name ? page : previous?.value),
  });

  /** Index of the selected page in "Datos y Segmentación". */
  readonly tabSelectedInfo = signal(0);
  readonly optVolume = signal(VolumePage.General);
  /**
   * Selected page of the Lumaro tab: 1 is the resegmentation, 2 the commercial policy, any other number the
   * expenses.
   */
  readonly tabSelectedLumaro = signal(0);
  readonly tabSelectedPicos = inject(LastPicosTabService).selected;

  /**
   * Potential medal of the account, which the org calculates from its potential volumes. Null while it is
   * unknown.
   */
  readonly datoOpb = signal<string | null>(null);

  /** Profit and loss of the account. */
  readonly salidaPYL = signal<SalidaPYL | null>(null);
  /** Origins of the profit and loss. The user can select some of them to filter the figures. */
  readonly disSelected = signal<{ id: string; name: string; selected: boolean }[]>([]);
  /** Selected period of the profit and loss: "1" is the latest closed month, "2" the year to date. */
  readonly tablePLY = signal('1');

  /** PH1 codes of the account, or null until they are loaded. */
  readonly ph1Selected = signal<{ value: string; label: string }[] | null>(null);
  /**
   * Whether the PH1 codes could not be loaded. `ph1Selected` is empty in that case, although the account may
   * have codes.
   */
  readonly ph1Failed = signal(false);

  /** Exceptional expense whose amount the user is dividing among products. */
  gastoSelected: ListedExpense | null = null;
  gastoConceptoLabel = '';
  gastoEstadoLabel = '';
  tipoGastoLabel = '';

  tradeCondition: TradeCondition | null = null;
  tradeEditMode = false;

  /** Sales report of the account. */
  informeVentas: InformeVentas[] = [];
  /** Whether the page with the potential volumes has to import the sales report. */
  volcar = false;

  /** Ends the downloads of the selected tab when the user selects another one. */
  private tabVisit = new AbortController();
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly ph1 = inject(Ph1Service);
  private readonly webview = inject(WebviewService);

  /** Whether the page is available for the account and the user. If not, buttons that open it are hidden. */
  hasPage(view: AccountView): boolean {
    return !!this.findPage(view);
  }

  /**
   * Goes back to the page or tab of the account from which the current page was opened. Returns false if the
   * current page was not opened from another one.
   */
  goBack(): boolean {
    const tab = this.tab();
    if (tab && tab !== this.currentPage()) {
      this.loading.leaveTab();
      this.segmentSelected.set(tab.view);
      return true;
    }
    const volumePage = tab?.view === 'volumen' ? parentPages[this.optVolume()] : undefined;
    if (volumePage === undefined) return false;
    this.loading.leaveTab();
    this.optVolume.set(volumePage);
    return true;
  }

  /** Selects a tab and shows its first page. */
  selectMainTab(value: AccountView): void {
    this.tabVisit.abort();
    this.tabVisit = new AbortController();
    this.segmentSelected.set(value);
    this.tabSelectedInfo.set(0);
    this.tabSelectedLumaro.set(0);
    this.optVolume.set(VolumePage.General);
  }

  /** Fetches the potential medal of the account. Tells the user if there is no connection. */
  async obtenerOpbVolumenPotencial(accountId: string): Promise<void> {
    if (!this.webview.isOnline()) return;
    try {
      const { records } = await this.http.get<{ Velmo_fld_opbPotencial__c: string | null }>(
        `select Velmo_fld_opbPotencial__c from KX_obj_segmentacion__c where KX_fld_pdv__c = ${soqlText(accountId)}`,
      );
      // If a new medal was calculated during this request, keep it, because it is newer than the response.
      this.datoOpb.update((current) => current ?? records[0]?.Velmo_fld_opbPotencial__c ?? null);
    } catch (error) {
      console.error(error);
    }
  }

  /**
   * Loads the PH1 codes each time the tab with the trade-marketing plans is opened, so that the plans use the
   * current codes.
   */
  gotToPlanes(accountId: string): Promise<void> {
    return once(this.ph1Selected, async () => {
      this.ph1Selected.set(null);
      const codes = await this.ph1.getPh1(accountId, this.tabVisit.signal);
      this.ph1Failed.set(!codes);
      this.ph1Selected.set(optionsOf(...(codes ?? [])));
    });
  }

  private findPage(view: AccountView): AccountPage | undefined {
    return this.pages().find((page) => page.view === view);
  }
}
