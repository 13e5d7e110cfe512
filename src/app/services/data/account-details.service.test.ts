import { TestBed } from '@angular/core/testing';
import { Account } from '../../models/account';
import { AccountDetailsService, VolumePage } from './account-details.service';
import { ProfileDataService } from './profile-data.service';
import { Stores } from './stores';

describe('what the account page shares', () => {
  let page: AccountDetailsService;
  beforeEach(() => {
    page = TestBed.inject(AccountDetailsService);
    page.open(new Account({ Id: 'sol' }));
    page.ph1Selected.next([{ value: 'PH1', label: 'PH1' }]);
    page.tabSelectedPicos.next(2);
    page.gastoConceptoLabel = 'Terraza';
  });

  it('shows nothing of the former account, but opens on the same PICOS page', () => {
    page.open(new Account({ Id: 'luna' }));
    expect(page.account?.Id).toBe('luna');
    expect([page.ph1Selected.value, page.gastoConceptoLabel]).toEqual([null, '']);
    expect(page.tabSelectedPicos.value).toBe(2);
  });

  it('begins each tab on its first page', () => {
    page.optVolume = VolumePage.ProfitAndLoss;
    page.selectMainTab('volumen');
    expect(page).toMatchObject({
      segmentSelected: 'volumen',
      optVolume: VolumePage.General,
      isGeneralVol: true,
    });
  });

  it('forgets the former user, whose profile counts no longer', () => {
    const profiles = TestBed.inject(ProfileDataService);
    profiles.myProfile = 'GCA';
    expect(page.isGCA).toBe(true);
    TestBed.inject(Stores).clearAll();
    expect([page.isGCA, page.account, page.tabSelectedPicos.value]).toEqual([false, null, null]);
  });
});
