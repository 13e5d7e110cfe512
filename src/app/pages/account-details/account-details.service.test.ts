import { TestBed } from '@angular/core/testing';
import { AccountDetailsService, VolumePage } from './account-details.service';

describe('what an account page shares with its tabs', () => {
  const open = () => TestBed.runInInjectionContext(() => new AccountDetailsService());

  it('is its own, but for the PICOS page that was picked last', () => {
    const [below, above] = [open(), open()];
    below.selectMainTab('volumen');
    below.ph1Selected.set([{ value: 'PH1', label: 'PH1' }]);
    below.tabSelectedPicos.set(2);
    expect([above.segmentSelected(), above.ph1Selected()]).toEqual(['vision', null]);
    expect(above.tabSelectedPicos()).toBe(2);
  });

  it('begins each tab on its first page', () => {
    const page = open();
    page.optVolume.set(VolumePage.ProfitAndLoss);
    page.selectMainTab('volumen');
    expect([page.segmentSelected(), page.optVolume()]).toEqual(['volumen', VolumePage.General]);
  });
});
