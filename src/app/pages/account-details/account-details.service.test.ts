import { TestBed } from '@angular/core/testing';
import { AccountDetailsService, VolumePage } from './account-details.service';

describe('what an account page shares with its tabs', () => {
  const open = () => TestBed.runInInjectionContext(() => new AccountDetailsService());

  it('is its own, but for the PICOS page that was picked last', () => {
    const [below, above] = [open(), open()];
    below.selectMainTab('volumen');
    below.ph1Selected.next([{ value: 'PH1', label: 'PH1' }]);
    below.tabSelectedPicos.next(2);
    expect(above).toMatchObject({ segmentSelected: 'vision', ph1Selected: { value: null } });
    expect(above.tabSelectedPicos.value).toBe(2);
  });

  it('begins each tab on its first page', () => {
    const page = open();
    page.optVolume = VolumePage.ProfitAndLoss;
    page.selectMainTab('volumen');
    expect(page).toMatchObject({
      segmentSelected: 'volumen',
      optVolume: VolumePage.General,
      isGeneralVol: true,
    });
  });
});
