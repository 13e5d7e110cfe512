import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { optionsOf } from '../../components/basics/inputs/select-input/select-option';
import type { ListedExpense } from '../../models/expense';
import type { SalidaPYL } from '../../models/policy';
import type { InformeVentas } from '../../models/potential-volume';
import type { TradeCondition } from '../../models/trade-condition';
import { HttpService } from '../../services/org/http.service';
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

/** Inner pages of the volumes tab, each with the page that opens it. */
const parentPages: Partial<Record<VolumePage, VolumePage>> = {
  [VolumePage.TradeConditionDetails]: VolumePage.TradeConditions,
  [VolumePage.SalesReport]: VolumePage.Potential,
};

/** The last selected page of the PICOS tab. The tab opens on it for every account. */
@Injectable({ providedIn: 'root' })
class LastPicosTabService {
  /** Index of the page: 0 is the assortment, 1 the visibility, 2 the quality. */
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
 * each provides its own instance. The account itself is an input of each tab.
 */
@Injectable()
export class AccountDetailsService {
  /** Pages that this account has for the current user. */
  readonly pages = signal<AccountPage[]>([]);
  /** The requested page. Setting it opens the page. */
  readonly segmentSelected = signal<AccountView>('vision');
  /** The page on screen: the requested one, or the first if this account or user doesn't have it. */
  readonly currentPage = computed(
    () => this.findPage(this.segmentSelected()) ?? this.pages().at(0),
  );
  /** The selected tab. While a page without a tab is open, it is the tab from which that page was opened. */
  readonly tab = linkedSignal<AccountPage | undefined, AccountPage | undefined>({
    source: this.currentPage,
    computation: (page, previous) => (page?.name ? page : previous?.value),
  });

  /** Index of the selected page in "Datos y Segmentación". */
  readonly tabSelectedInfo = signal(0);
  readonly optVolume = signal(VolumePage.General);
  /**
   * Selected page of the Lumaro tab: 1 is the resegmentation, 2 the commercial
   * policy, any other the expenses.
   */
  readonly tabSelectedLumaro = signal(0);
  readonly tabSelectedPicos = inject(LastPicosTabService).selected;

  /** Potential medal of the account, or null while it is unknown. */
  readonly datoOpb = signal<string | null>(null);

  /** Profit and loss of the account, and the distributors by which it can be filtered. */
  readonly salidaPYL = signal<SalidaPYL | null>(null);
  readonly disSelected = signal<{ id: string; name: string; selected: boolean }[]>([]);
  /** Period of the profit and loss: "1" is the closed month, "2" the year to date. */
  readonly tablePLY = signal('1');

  /** PH1 codes of the account, or null until they are loaded. */
  readonly ph1Selected = signal<{ value: string; label: string }[] | null>(null);
  /**
   * Whether loading the PH1 codes has failed. Their list is empty then, although the account may have some.
   */
  readonly ph1Failed = signal(false);

  /** The expense whose amount is being divided among products, with the labels of its codes. */
  gastoSelected: ListedExpense | null = null;
  gastoConceptoLabel = '';
  gastoEstadoLabel = '';
  tipoGastoLabel = '';

  tradeCondition: TradeCondition | null = null;
  tradeEditMode = false;

  /** The sales report, and whether to import it into the potential volumes. */
  informeVentas: InformeVentas[] = [];
  volcar = false;

  private readonly http = inject(HttpService);
  private readonly ph1 = inject(Ph1Service);
  private readonly webview = inject(WebviewService);

  /** Whether the page exists for this account and user. If not, buttons that lead to it are hidden. */
  hasPage(view: AccountView): boolean {
    return !!this.findPage(view);
  }

  /** Goes back from an inner page to the page that opened it. Returns false on all other pages. */
  goBack(): boolean {
    const tab = this.tab();
    if (tab && tab !== this.currentPage()) {
      this.segmentSelected.set(tab.view);
      return true;
    }
    const volumePage = tab?.view === 'volumen' ? parentPages[this.optVolume()] : undefined;
    if (volumePage === undefined) return false;
    this.optVolume.set(volumePage);
    return true;
  }

  /** Opens a tab on its first page. */
  selectMainTab(value: AccountView): void {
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
      // A medal that was calculated in the meantime is newer.
      this.datoOpb.update((current) => current ?? records[0]?.Velmo_fld_opbPotencial__c ?? null);
    } catch (error) {
      console.error(error);
    }
  }

  /** Loads the PH1 codes each time the plans tab is opened, so that the plans use the current ones. */
  gotToPlanes(accountId: string): Promise<void> {
    return once(this.ph1Selected, async () => {
      this.ph1Selected.set(null);
      const codes = await this.ph1.getPh1(accountId);
      this.ph1Failed.set(!codes);
      this.ph1Selected.set(optionsOf(...(codes ?? [])));
    });
  }

  private findPage(view: AccountView): AccountPage | undefined {
    return this.pages().find((page) => page.view === view);
  }
}
