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

/** The pages of the volumes tab. */
export enum VolumePage {
  General,
  Potential,
  TradeConditions,
  ProfitAndLoss,
  TradeConditionDetails,
  SalesReport,
}

/** Inner pages of the volumes tab, each with the page that opens it. */
const openedFrom: Partial<Record<VolumePage, VolumePage>> = {
  [VolumePage.TradeConditionDetails]: VolumePage.TradeConditions,
  [VolumePage.SalesReport]: VolumePage.Potential,
};

/** The page of the PICOS tab that was picked last: every account opens on it. */
@Injectable({ providedIn: 'root' })
class LastPicosTabService {
  /** 0 is the assortment, 1 the visibility, 2 the quality. */
  readonly selected = signal(0);

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.selected.set(0);
  }
}

/**
 * What one account page shares with its tabs and the pages inside them. The page provides it, since several
 * can lie on top of each other. The account itself is an input of each tab.
 */
@Injectable()
export class AccountDetailsService {
  /** All that the page can show. */
  readonly pages = signal<AccountPage[]>([]);
  /** What the page is to show. Whoever sets it leads there. */
  readonly segmentSelected = signal<AccountView>('vision');
  /** What it does show: the first page, where the account or the user has no such one. */
  readonly shown = computed(() => this.find(this.segmentSelected()) ?? this.pages().at(0));
  /** The tab on show, or the one from which a page without a tab was opened. */
  readonly tab = linkedSignal<AccountPage | undefined, AccountPage | undefined>({
    source: this.shown,
    computation: (shown, before) => (shown?.name ? shown : before?.value),
  });

  /** The page of "Datos y Segmentación". */
  readonly tabSelectedInfo = signal(0);
  readonly optVolume = signal(VolumePage.General);
  /** 1 is the resegmentation, 2 the commercial policy, everything else the expenses. */
  readonly tabSelectedLumaro = signal(0);
  readonly tabSelectedPicos = inject(LastPicosTabService).selected;

  /** The medal that the account could have; nothing while it is not known. */
  readonly datoOpb = signal<string | null>(null);

  /** The profit and loss of the account, and the distributors that it can be narrowed to. */
  readonly salidaPYL = signal<SalidaPYL | null>(null);
  readonly disSelected = signal<{ id: string; name: string; selected: boolean }[]>([]);
  /** "1" for the closed month, "2" for the year to date. */
  readonly tablePLY = signal('1');

  /** The account's PH1 codes; nothing until they have come. */
  readonly ph1Selected = signal<{ value: string; label: string }[] | null>(null);
  /** There are none then, but the account may have some. */
  readonly ph1Failed = signal(false);

  /** The expense that is being shared out, with the labels of its codes. */
  gastoSelected: ListedExpense | null = null;
  gastoConceptoLabel = '';
  gastoEstadoLabel = '';
  tipoGastoLabel = '';

  tradeCondition: TradeCondition | null = null;
  tradeEditMode = false;

  /** The sales report, and whether the potential volumes are to be filled from it. */
  informeVentas: InformeVentas[] = [];
  volcar = false;

  private readonly http = inject(HttpService);
  private readonly ph1 = inject(Ph1Service);
  private readonly webview = inject(WebviewService);

  /** A page that does not exist, or not for this account or user, has nobody to lead there. */
  has(view: AccountView): boolean {
    return !!this.find(view);
  }

  /** Leads from an inner page to the one it was opened from. Returns false on all other pages. */
  goBack(): boolean {
    const tab = this.tab();
    if (tab && tab !== this.shown()) {
      this.segmentSelected.set(tab.view);
      return true;
    }
    const volumePage = tab?.view === 'volumen' ? openedFrom[this.optVolume()] : undefined;
    if (volumePage === undefined) return false;
    this.optVolume.set(volumePage);
    return true;
  }

  /** Each tab begins on its first page. */
  selectMainTab(value: AccountView): void {
    this.segmentSelected.set(value);
    this.tabSelectedInfo.set(0);
    this.tabSelectedLumaro.set(0);
    this.optVolume.set(VolumePage.General);
  }

  /** Who opens an account without a connection is told so here. */
  async obtenerOpbVolumenPotencial(accountId: string): Promise<void> {
    if (!this.webview.isOnline()) return;
    try {
      const { records } = await this.http.get<{ Velmo_fld_opbPotencial__c: string | null }>(
        `select Velmo_fld_opbPotencial__c from KX_obj_segmentacion__c where KX_fld_pdv__c = ${soqlText(accountId)}`,
      );
      // What was worked out meanwhile is newer.
      this.datoOpb.update((known) => known ?? records[0]?.Velmo_fld_opbPotencial__c ?? null);
    } catch (error) {
      console.error(error);
    }
  }

  /** The plans work with the codes as they are when their tab is chosen. */
  gotToPlanes(accountId: string): Promise<void> {
    return once(this.ph1Selected, async () => {
      this.ph1Selected.set(null);
      const codes = await this.ph1.getPh1(accountId);
      this.ph1Failed.set(!codes);
      this.ph1Selected.set(optionsOf(...(codes ?? [])));
    });
  }

  private find(view: AccountView): AccountPage | undefined {
    return this.pages().find((page) => page.view === view);
  }
}
