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
  /** Whether users with this profile can see the tab. Tabs without this function are visible to all users. */
  isAvailable?: (profile: Profile) => boolean;
  /** Component that shows the content of the tab. `inputs` contains the values for its inputs. */
  component?: Type<unknown>;
  inputs?: Record<string, unknown>;
  /**
   * In-memory stores that the tab needs. If one of their downloads has failed, the page hides the tab's list,
   * which would be incomplete.
   */
  stores?: StoreName[];
  /** Name of an external link. A tap on the tab opens this link, and the previous tab stays selected. */
  link?: string;
  /** Sort orders that the user can select in this tab. The first one is the default. */
  orderBy?: SortKey[];
  /** Whether the user can merge duplicate accounts in this tab. */
  canMerge?: boolean;
}

const { Pdv, Distribuidor } = developerNames.account;
const hasWiderPerimeter = ({ isGCC, isPro }: Profile) => isGCC || isPro;

const ownAccounts = {
  component: OwnAccountsComponent,
  stores: ['accounts', 'distribuidoresGCC'] satisfies StoreName[],
  // In these tabs, users can't sort by other figures, such as the volume. Those are only downloaded for the
  // tab "Mi Semana".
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
  // GCC users only look after points of sale with certain fronts. The fronts are in the segmentations, so the
  // tab "Mis Clientes" needs them for these users.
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

/**
 * Returns the tabs of the home page for users with this profile. If a tab only opens an external link, and
 * the org has no URL for this link, leaves out the tab.
 */
export const tabsOf = (
  profile: Profile,
  links: Pick<EnlaceDataService, 'getEnlaceByName'>,
): HomeTab[] =>
  homeTabs.filter(
    ({ isAvailable, link }) =>
      (!isAvailable || isAvailable(profile)) && (!link || links.getEnlaceByName(link)),
  );
