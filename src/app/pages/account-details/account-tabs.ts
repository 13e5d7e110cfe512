import { developerNames } from '../../constants/codes';
import type { Account } from '../../models/account';
import type { AccountView } from '../../services/screens.service';
import type { LoadPage } from './lazy-page.component';

/** What an account page can show: a tab or, without a name, a page to which a tab or the header leads. */
export interface AccountPage {
  view: AccountView;
  name?: string;
  /** For whom it is; without it for everybody. */
  isFor?: (account: Account, isGCA: boolean) => boolean;
  /** Without it the page is still to come. */
  load?: LoadPage;
}

/** The programme is the managers' business. */
const lumaro = (takesPart: (account: Account) => unknown): AccountPage[] => [
  { view: 'lumaro', name: 'Lumaro', isFor: (account, isGCA) => isGCA && !!takesPart(account) },
  { view: 'lumaro-gastos-detalle' },
];

const outletPages: AccountPage[] = [
  { view: 'vision', name: 'Visión global' },
  { view: 'vision-segmentador' },
  { view: 'segmentador-canal' },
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
  ...lumaro((account) => account.Lum_fld_incluidoEnLumaro__c),
  { view: 'picos', name: 'PICOS' },
  { view: 'planes', name: 'Planes Trade Mkt' },
  { view: 'visitas', name: 'Visitas' },
];

const distributorPages: AccountPage[] = [
  {
    view: 'datos-generales',
    name: 'Datos Generales',
    load: async () => (await import('./general-data/general-data.page')).GeneralDataPage,
  },
  { view: 'plan-accion', name: 'Planes de Acción' },
  ...lumaro((account) => account.Lum_fld_disLumaro__c),
  { view: 'visitas', name: 'Visitas' },
  { view: 'reporting', name: 'Reporting' },
];

const pagesOfTypes: Record<string, AccountPage[]> = {
  [developerNames.account.Pdv]: outletPages,
  [developerNames.account.Distribuidor]: distributorPages,
};

/** The pages of an account for a user. The page opens on the first. */
export const accountPages = (type: string, account: Account, isGCA: boolean): AccountPage[] =>
  (pagesOfTypes[type] ?? []).filter(({ isFor }) => !isFor || isFor(account, isGCA));

/** A browser that could not get a tab's code does not ask for it again: it is there before the connection breaks. */
export async function loadTabs(): Promise<void> {
  await Promise.allSettled([...outletPages, ...distributorPages].map(({ load }) => load?.()));
}
