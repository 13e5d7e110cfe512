import { developerNames } from '../../constants/codes';
import type { Account } from '../../models/account';
import type { AccountView } from '../../services/screen/screens.service';
import { volumePages } from './account-volumes/volume-tabs';
import type { LoadPage } from './lazy-page.component';

/** Page of an account. Pages without a name have no tab: they are opened from a tab or from the header. */
export interface AccountPage {
  view: AccountView;
  name?: string;
  /**
   * Returns whether the page is available for an account and a user. Pages without this function are always
   * available.
   */
  isAvailable?: (account: Account, isGCA: boolean) => boolean;
  load: LoadPage;
}

/** Pages of the Lumaro programme. Only GCA users can open them, for accounts that take part in it. */
const lumaroPages = (isInProgramme: (account: Account) => unknown): AccountPage[] => {
  const isAvailable = (account: Account, isGCA: boolean) => isGCA && !!isInProgramme(account);
  return [
    {
      view: 'lumaro',
      name: 'Lumaro',
      isAvailable,
      load: async () => (await import('./account-lumaro/account-lumaro.page')).AccountLumaroPage,
    },
    {
      view: 'lumaro-gastos-detalle',
      isAvailable,
      load: async () =>
        (await import('./account-lumaro/account-gastos-detalle/account-gastos-detalle.page'))
          .AccountGastosDetallePage,
    },
  ];
};

const visitsPage: AccountPage = {
  view: 'visitas',
  name: 'Visitas',
  load: async () =>
    (await import('./account-historico-visita/account-historico-visita.page'))
      .AccountHistoricoVisitaPage,
};

const overviewPage: AccountPage = {
  view: 'vision',
  name: 'Visión global',
  load: async () => (await import('./vision360/vision360.component')).Vision360Component,
};

const outletPages: AccountPage[] = [
  overviewPage,
  {
    view: 'vision-segmentador',
    load: async () =>
      (await import('./account-vision360-segmentador/account-vision360-segmentador.page'))
        .AccountVision360SegmentadorPage,
  },
  {
    view: 'segmentador-canal',
    load: async () =>
      (await import('./account-segmentador-canal/account-segmentador-canal.page'))
        .AccountSegmentadorCanalPage,
  },
  {
    view: 'datos',
    name: 'Datos y Segmentación',
    load: async () =>
      (await import('./account-general-information/account-general-information.page'))
        .AccountGeneralInformationPage,
  },
  {
    view: 'volumen',
    name: 'Volumen y condiciones',
    load: async () =>
      (await import('./account-volumes/account-volumes.component')).AccountVolumesComponent,
  },
  ...lumaroPages((account) => account.Lum_fld_incluidoEnLumaro__c),
  {
    view: 'picos',
    name: 'PICOS',
    load: async () => (await import('./account-surtido/account-surtido.page')).AccountSurtidoPage,
  },
  {
    view: 'planes',
    name: 'Planes Trade Mkt',
    load: async () => (await import('./planes/planes.page')).PlanesPage,
  },
  visitsPage,
];

const distributorPages: AccountPage[] = [
  {
    view: 'datos-generales',
    name: 'Datos Generales',
    load: async () => (await import('./general-data/general-data.page')).GeneralDataPage,
  },
  {
    view: 'plan-accion',
    name: 'Planes de Acción',
    load: async () =>
      (await import('../../components/accounts/account-action-plans/account-action-plans.page'))
        .AccountActionPlansPage,
  },
  ...lumaroPages((account) => account.Lum_fld_disLumaro__c),
  visitsPage,
  {
    view: 'reporting',
    name: 'Reporting',
    load: async () => (await import('./scorecard-dist/scorecard-dist.page')).ScorecardDistPage,
  },
];

/**
 * Accounts that are neither points of sale nor distributors only have the overview. A single page needs no
 * tab.
 */
const otherPages: AccountPage[] = [{ ...overviewPage, name: undefined }];

const pagesByType: Record<string, AccountPage[]> = {
  [developerNames.account.Pdv]: outletPages,
  [developerNames.account.Distribuidor]: distributorPages,
};

/** Returns the pages that an account has for a user. The first one is the default. */
export const accountPages = (type: string, account: Account, isGCA: boolean): AccountPage[] =>
  (pagesByType[type] ?? otherPages).filter(
    ({ isAvailable }) => !isAvailable || isAvailable(account, isGCA),
  );

/**
 * Loads the code of all tabs in advance, while there is a connection. Browsers don't retry a
 * module that failed to load.
 */
export async function preloadTabs(): Promise<void> {
  const loaders = [...outletPages, ...distributorPages].map(({ load }) => load);
  await Promise.allSettled([...loaders, ...Object.values(volumePages)].map((load) => load()));
}
