import type { Type } from '@angular/core';
import { developerNames } from '../../constants/codes';
import type { StoreName } from '../../constants/store-names';
import type { EnlaceDataService } from '../../services/data/enlace-data.service';
import type { ProfileDataService } from '../../services/data/profile-data.service';
import type { SortKey } from './account-list/sort-accounts';
import { OwnAccountsComponent } from './own-accounts/own-accounts.component';
import { WeekAccountsComponent } from './week-accounts/week-accounts.component';
import { WiderPerimeterComponent } from './wider-perimeter/wider-perimeter.component';

type Profile = Pick<ProfileDataService, 'isGCA' | 'isGCC' | 'isPro'>;

export interface HomeTab {
  label: string;
  /** Whose tab it is; without it everybody's. */
  isFor?: (profile: Profile) => boolean;
  /** What it shows, with these inputs. */
  component?: Type<unknown>;
  inputs?: Record<string, unknown>;
  /** Without these it would show fewer accounts than there are. */
  stores?: StoreName[];
  /** Name of the link that it opens in place of a component. The tab on show stays. */
  link?: string;
  /** What its list can be sorted by. Without a choice of the user's it is by the first. */
  orderBy?: SortKey[];
  /** Its accounts can be merged. */
  canMerge?: boolean;
}

const { Pdv, Distribuidor } = developerNames.account;
const seesMore = ({ isGCC, isPro }: Profile) => isGCC || isPro;

const ownAccounts = {
  component: OwnAccountsComponent,
  stores: ['accounts', 'distribuidoresGCC'] satisfies StoreName[],
  // The other figures are known for the week only.
  orderBy: ['nombre', 'tasaDeFuga'] satisfies SortKey[],
  canMerge: true,
};
const outlets: Partial<HomeTab> = {
  ...ownAccounts,
  stores: ['accounts'],
  inputs: { type: Pdv },
};

const homeTabs: HomeTab[] = [
  {
    label: 'Mi Semana',
    component: WeekAccountsComponent,
    stores: [...ownAccounts.stores, 'eventos'],
    orderBy: ['nombre', 'volumen', 'tasaDeFuga', 'cumplimientoPicos', 'fecha'],
  },
  { label: 'Mis clientes', isFor: (profile) => !seesMore(profile), ...outlets },
  { label: 'Mis Clientes', isFor: ({ isPro }) => isPro, ...outlets },
  // Their fronts tell which are his.
  {
    label: 'Mis Clientes',
    isFor: ({ isGCC }) => isGCC,
    ...outlets,
    stores: ['accounts', 'segmentacion'],
  },
  { label: 'Mis distribuidores', ...ownAccounts, inputs: { type: Distribuidor } },
  { label: 'Mi ejecución', isFor: ({ isGCA }) => isGCA, link: 'powerBi' },
  { label: 'Ver todo', isFor: seesMore, component: WiderPerimeterComponent },
];

/** The tabs of a user. A link without an address has none. */
export const tabsOf = (
  profile: Profile,
  links: Pick<EnlaceDataService, 'getEnlaceByName'>,
): HomeTab[] =>
  homeTabs.filter(
    ({ isFor, link }) => (!isFor || isFor(profile)) && (!link || links.getEnlaceByName(link)),
  );
