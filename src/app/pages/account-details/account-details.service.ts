import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { ListedExpense } from '../../models/expense';
import type { SalidaPYL } from '../../models/policy';
import type { Row } from '../../models/record';
import type { TradeCondition } from '../../models/trade-condition';
import { Stores } from '../../services/data/stores';
import type { AccountView } from '../../services/screens.service';

/** The pages of the volumes tab. */
export enum VolumePage {
  General,
  Potential,
  TradeConditions,
  ProfitAndLoss,
  TradeConditionDetails,
  SalesReport,
}

/** The page of the PICOS tab that was picked last: every account opens on it. */
@Injectable({ providedIn: 'root' })
export class LastPicosTabService {
  /** 1 is the visibility, 2 the quality. */
  readonly selected = new BehaviorSubject<number | null>(null);

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.selected.next(null);
  }
}

/**
 * What one account page shares with its tabs and the pages inside them. The page provides it, since several
 * can lie on top of each other. The account itself is an input of each tab.
 */
@Injectable()
export class AccountDetailsService {
  segmentSelected: AccountView = 'vision';
  isGeneralVol = false;
  optVolume = VolumePage.General;
  /** 1 is the resegmentation, 2 the commercial policy, everything else the expenses. */
  tabSelectedLumaro = 0;

  /** The profit and loss of the account, and the distributors that it can be narrowed to. */
  salidaPYL: SalidaPYL | null = null;
  disSelected: { id: string; name: string; selected: boolean }[] = [];

  /** The expense that is being shared out, with the labels of its codes. */
  gastoSelected: ListedExpense | null = null;
  gastoConceptoLabel = '';
  gastoEstadoLabel = '';
  tipoGastoLabel = '';

  tradeCondition: TradeCondition | null = null;
  tradeEditMode = false;

  /** The sales report, and whether the potential volumes are to be filled from it. */
  informeVentas: Row[] = [];
  volcar = false;

  /** The account's PH1 codes; nothing until they have come. */
  readonly ph1Selected = new BehaviorSubject<{ value: string; label: string }[] | null>(null);
  readonly tabSelectedPicos = inject(LastPicosTabService).selected;

  selectMainTab(value: AccountView): void {
    this.segmentSelected = value;
    this.resetTabs();
  }

  resetTabs(): void {
    this.tabSelectedLumaro = 0;
    this.optVolume = VolumePage.General;
    this.isGeneralVol = true;
  }
}
