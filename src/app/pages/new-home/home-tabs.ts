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
  /** Whether users with this profile have the tab. By default, everyone has it. */
  isAvailable?: (profile: Profile) => boolean;
  /** Component with the content of the tab. It gets these `inputs`. */
  component?: Type<unknown>;
  inputs?: Record<string, unknown>;
  /** Stores that the tab needs. If their download has failed, it would show too few accounts. */
  stores?: StoreName[];
  /** Name of a link that the tab opens instead of a component. The current tab then stays selected. */
  link?: string;
  /** Available sort orders for the list. The first one is the default. */
  orderBy?: SortKey[];
  /** Whether the user can merge accounts of this tab. */
  canMerge?: boolean;
}

const { Pdv, Distribuidor } = developerNames.account;
const hasWiderPerimeter = ({ isGCC, isPro }: Profile) => isGCC || isPro;

const ownAccounts = {
  component: OwnAccountsComponent,
  stores: ['accounts', 'distribuidoresGCC'] satisfies StoreName[],
  // The other figures are only downloaded for the accounts in "Mi Semana".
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
  { label: 'Mis clientes', isAvailable: (profile) => !hasWiderPerimeter(profile), ...outlets },
  { label: 'Mis Clientes', isAvailable: ({ isPro }) => isPro, ...outlets },
  // GCC users look after points of sale with certain fronts, and the fronts are part of the segmentations.
  {
    label: 'Mis Clientes',
    isAvailable: ({ isGCC }) => isGCC,
    ...outlets,
    stores: ['accounts', 'segmentacion'],
  },
  { label: 'Mis distribuidores', ...ownAccounts, inputs: { type: Distribuidor } },
  { label: 'Mi ejecución', isAvailable: ({ isGCA }) => isGCA, link: 'powerBi' },
  { label: 'Ver todo', isAvailable: hasWiderPerimeter, component: WiderPerimeterComponent },
];

/** Returns the tabs of a user. A tab that opens a link is left out if the link has no URL. */
export const tabsOf = (
  profile: Profile,
  links: Pick<EnlaceDataService, 'getEnlaceByName'>,
): HomeTab[] =>
  homeTabs.filter(
    ({ isAvailable, link }) =>
      (!isAvailable || isAvailable(profile)) && (!link || links.getEnlaceByName(link)),
  );
