import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { developerNames } from '../../constants/codes';
import type { Account } from '../../models/account';
import type { ListedExpense } from '../../models/expense';
import type { SalidaPYL } from '../../models/policy';
import type { Row } from '../../models/record';
import type { TradeCondition } from '../../models/trade-condition';
import { ProfileDataService } from './profile-data.service';
import { Stores } from './stores';

/** What the account page shows: one of its tabs, or a page inside one. */
export type AccountView =
  | 'vision'
  | 'vision-segmentador'
  | 'segmentador-canal'
  | 'datos'
  | 'datos-generales'
  | 'volumen'
  | 'lumaro'
  | 'lumaro-gastos-detalle'
  | 'picos'
  | 'planes'
  | 'plan-accion'
  | 'reporting'
  | 'visitas';

/** The pages of the volumes tab. */
export enum VolumePage {
  General,
  Potential,
  TradeConditions,
  ProfitAndLoss,
  TradeConditionDetails,
  SalesReport,
}

/** What an account page starts with. */
class AccountPageState {
  account: Account | null = null;
  isPdv = false;
  isDis = false;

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
}

/** What the account page shares with its tabs and the pages inside them. */
@Injectable({ providedIn: 'root' })
export class AccountDetailsService extends AccountPageState {
  /** The page of the PICOS tab that was picked last, for whatever account: 1 visibility, 2 quality. */
  readonly tabSelectedPicos = new BehaviorSubject<number | null>(null);
  /** The account's PH1 codes; nothing until they have come. */
  readonly ph1Selected = new BehaviorSubject<{ value: string; label: string }[] | null>(null);

  private readonly profiles = inject(ProfileDataService);

  constructor() {
    super();
    inject(Stores).register(this);
  }

  get isGCA(): boolean {
    return this.profiles.myProfile === developerNames.profile.GCA;
  }

  /** Nothing of the account that was shown before stays. */
  open(account: Account | null): void {
    Object.assign(this, new AccountPageState(), { account });
    this.ph1Selected.next(null);
  }

  selectMainTab(value: AccountView): void {
    this.segmentSelected = value;
    this.resetTabs();
  }

  resetTabs(): void {
    this.tabSelectedLumaro = 0;
    this.optVolume = VolumePage.General;
    this.isGeneralVol = true;
  }

  clear(): void {
    this.open(null);
    this.tabSelectedPicos.next(null);
  }
}
