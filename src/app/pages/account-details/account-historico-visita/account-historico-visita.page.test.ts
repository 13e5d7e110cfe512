/*
 * Renders the visits tab with a single visit and checks where its buttons lead. NavController is
 * replaced by a mock, so the test compares the requested routes instead of navigating. The
 * planning of a new visit is observed through a spy on the wizard service.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { useOrg } from '../../../../testing/org';
import { render, tap } from '../../../../testing/screen';
import { ActivityWizardService } from '../../../components/visits/add-activity-modal/activity-wizard.service';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { AccountHistoricoVisitaPage } from './account-historico-visita.page';

describe('Visits tab of an account', () => {
  const navigateForward = vi.fn();
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [{ provide: NavController, useValue: { navigateForward } }],
    }),
  );
  const org = useOrg();

  it('opens the notes or the details of a visit, and opens the form for a new visit only once after a double tap', async () => {
    await org.download();
    const account = TestBed.inject(AccountDataService).getAccounts()[0];
    TestBed.inject(EventDataService).setEvents([
      {
        Id: 'a',
        Velmo_fld_cuenta__c: account.Id,
        OwnerId: TestBed.inject(UserDataService).userId,
      },
    ]);
    const planFor = vi.spyOn(TestBed.inject(ActivityWizardService), 'planFor');
    const page = render(AccountHistoricoVisitaPage, { account });
    const screen = page.nativeElement as HTMLElement;
    // With one visit in the list, the clicks must give exactly two navigations: first to its
    // notes, then to its details.
    for (const button of screen.querySelectorAll('button')) button.click();
    expect(navigateForward.mock.calls).toEqual([
      [['/activity-details', { id: 'a', historico: true, tabInicial: 'notas', volver: true }]],
      [['/account-historico-detalle', { id: 'a' }]],
    ]);
    // Taps twice in a row. once() in addVisita() has to let a single call through, so planFor is
    // expected with one set of arguments.
    tap(page, 'Añadir Actividad', 2);
    expect(planFor.mock.calls).toEqual([[account, 'accountVisits']]);
  });
});
