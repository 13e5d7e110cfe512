import { VolumePage } from '../account-details.service';
import type { LoadPage } from '../lazy-page.component';

/** A button above the pages of the volumes tab. */
export interface VolumeTab {
  name: string;
  /** It leads to the first, and is highlighted during all of them. */
  pages: {
    page: VolumePage;
    /** Without it the page is still to come. */
    load?: LoadPage;
  }[];
  /** For whom there is something beside the buttons, so that it is of use before its page has come. */
  isUseful?: (isGCC: boolean) => boolean;
}

export const volumeTabs: VolumeTab[] = [
  { name: 'Volumen PdV', pages: [{ page: VolumePage.General }] },
  {
    name: 'Potencial',
    pages: [{ page: VolumePage.Potential }, { page: VolumePage.SalesReport }],
    isUseful: (isGCC) => !isGCC,
  },
  {
    name: 'Condiciones Comerciales',
    pages: [{ page: VolumePage.TradeConditions }, { page: VolumePage.TradeConditionDetails }],
    isUseful: () => true,
  },
  { name: 'P&L', pages: [{ page: VolumePage.ProfitAndLoss }] },
];

export const volumeTabsFor = (isGCC: boolean): VolumeTab[] =>
  volumeTabs.filter(({ isUseful, pages }) => pages[0].load || isUseful?.(isGCC));
