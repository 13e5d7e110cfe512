import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { AccountDetailsService } from '../account-details.service';
import { AccountLumaroPage } from './account-lumaro.page';

describe('Lumaro tab', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  const expensesTab = 'Gastos Extraordinarios';
  const policyTab = 'Política Comercial';

  it.each([
    ['', expensesTab, ['Para crear una política comercial es necesario definir el O/P/B']],
    ['P', policyTab, []],
  ])(
    'opens the commercial policy only if the point of sale has a medal: medal code "%s"',
    (medal, selectedTab, expectedMessages) => {
      const segmentation = {
        KX_fld_pdv__c: 'bar',
        KX_fld_ejecucion__c: 'EC',
        KX_fld_opb__c: medal,
      };
      TestBed.inject(SegmentacionDataService).set([segmentation]);
      const page = render(AccountLumaroPage, { account: new Account({ Id: 'bar' }) });
      tap(page, policyTab);
      expect(texts(page, 'app-account-tabs:first-child [aria-selected=true]')[0]).toBe(selectedTab);
      expect(org.shownMessages).toEqual(expectedMessages);
    },
  );
});
