import { TestBed } from '@angular/core/testing';
import { render, texts } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { AccountListService } from '../account-list/account-list.service';
import { OnlineFiltersService } from '../account-list/online-filters.service';
import { OwnAccountsComponent } from './own-accounts.component';

const outlet = 'KX_rt_pdv';
const distributor = 'KX_rt_distribuidor';

it.each([
  ['PRO QVR', outlet, ['Café Luna']],
  ['PRO QVR', distributor, ['Tajo']],
  ['GCA', outlet, ['Bar Sol', 'Café Luna']],
  ['GCA', distributor, ['Duero', 'Tajo']],
])(
  'Home page: for the profile %s and the account type %s, lists %o by default',
  (profile, type, names) => {
    TestBed.configureTestingModule({ providers: [AccountListService, OnlineFiltersService] });
    TestBed.inject(RecordTypeDataService).set(
      [outlet, distributor].map((name) => ({
        Id: name,
        DeveloperName: name,
        SobjectType: 'Account',
      })),
    );
    TestBed.inject(ProfileDataService).myProfile = profile;
    TestBed.inject(AccountDataService).set([
      { Id: '1', RecordTypeId: outlet, Name: 'Bar Sol' },
      { Id: '2', RecordTypeId: outlet, Name: 'Café Luna', KX_fld_desarrollo__c: true },
      { Id: '3', RecordTypeId: distributor, Name: 'Duero', KX_fld_desarrollo__c: true },
      { Id: '4', RecordTypeId: distributor, Name: 'Tajo' },
    ]);
    const list = render(OwnAccountsComponent, { type });
    expect(texts(list, '.name button').sort()).toEqual(names);
  },
);
