import type { StoreName } from '../../../constants/store-names';
import { VolumePage } from '../account-details.service';
import type { LoadPage } from '../lazy-page.component';

interface VolumeTab {
  name: string;
  pages: VolumePage[];
  /**
   * Downloads that must have succeeded before the pages of the tab are shown. If a tab needs none in
   * particular, this is the download of the record types, which every account page needs.
   */
  stores: StoreName[];
}

/** Tabs above the pages of "Volumen y condiciones". A tap on a tab opens the first of its pages. */
export const volumeTabs: VolumeTab[] = [
  { name: 'Volumen PdV', pages: [VolumePage.General], stores: ['recordType'] },
  {
    name: 'Potencial',
    pages: [VolumePage.Potential, VolumePage.SalesReport],
    stores: ['JerarquiaMateriales'],
  },
  {
    name: 'Condiciones Comerciales',
    pages: [VolumePage.TradeConditions, VolumePage.TradeConditionDetails],
    stores: ['condicionesComerciales', 'picklists'],
  },
  { name: 'P&L', pages: [VolumePage.ProfitAndLoss], stores: ['recordType'] },
];

export const volumePages: Record<VolumePage, LoadPage> = {
  [VolumePage.General]: async () =>
    (await import('./account-volumes-general/account-volumes-general.page'))
      .AccountVolumesGeneralPage,
  [VolumePage.Potential]: async () =>
    (await import('./account-volumes-potencial/account-volumes-potencial.page'))
      .AccountVolumesPotencialPage,
  [VolumePage.SalesReport]: async () =>
    (await import('./account-volumes-potencial-informe/account-volumes-potencial-informe.page'))
      .AccountVolumesPotencialInformePage,
  [VolumePage.TradeConditions]: async () =>
    (await import('./account-trade-conditions/account-trade-conditions.page'))
      .AccountTradeConditionsPage,
  [VolumePage.TradeConditionDetails]: async () =>
    (await import('./account-trade-conditions-details/account-trade-conditions-details.page'))
      .AccountTradeConditionsDetailsPage,
  [VolumePage.ProfitAndLoss]: async () =>
    (await import('./account-pyl/account-pyl.page')).AccountPylPage,
};
