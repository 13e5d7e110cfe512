import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { AccountDetailsService } from '../account-details.service';
import { AccountLumaroPage } from './account-lumaro.page';

describe('Lumaro tab', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService, provideTranslateService()],
    }),
  );
  const org = useOrg();
  const expenses = 'accountDetails.subTabs.gastosExcepcionales';
  const policy = 'accountDetails.subTabs.politicaComercial';

  it.each([
    ['', expenses, ['Para crear una política comercial es necesario definir el O/P/B']],
    ['P', policy, []],
  ])(
    'opens the commercial policy only if the point of sale has a medal (here "%s")',
    (medal, chosen, told) => {
      const segmentation = {
        KX_fld_pdv__c: 'bar',
        KX_fld_ejecucion__c: 'EC',
        KX_fld_opb__c: medal,
      };
      TestBed.inject(SegmentacionDataService).set([segmentation]);
      const page = render(AccountLumaroPage, { account: new Account({ Id: 'bar' }) });
      tap(page, policy);
      expect(texts(page, 'app-account-tabs:first-child [aria-selected=true]')[0]).toBe(chosen);
      expect(org.shownMessages).toEqual(told);
    },
  );
});
