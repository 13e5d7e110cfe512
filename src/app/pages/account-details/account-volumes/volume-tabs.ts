import type { Type } from '@angular/core';
import { VolumePage } from '../account-details.service';

/** A button above the pages of the volumes tab. */
export interface VolumeTab {
  name: string;
  /** It leads to the first, and is highlighted during all of them. */
  pages: {
    page: VolumePage;
    /** Gets the account as its input. Without one the page is still to come. */
    component?: Type<unknown>;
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
  volumeTabs.filter(({ isUseful, pages }) => pages[0].component || isUseful?.(isGCC));
