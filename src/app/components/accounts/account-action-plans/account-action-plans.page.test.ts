import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { addDays, format } from 'date-fns';
import { failures, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { render, tap, texts, tick } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { Event as Visit } from '../../../models/event';
import { AccountActionPlansService } from '../../../services/data/account-action-plans.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { AccountActionPlansPage } from './account-action-plans.page';

const day = (offset: number) => format(addDays(new Date(), offset), 'yyyy-MM-dd');

/** First and last day of each action plan. The keys are the plans' descriptions. */
const plans = {
  'ends-today': [day(-3), day(0)],
  'begins-today': [day(0), day(3)],
  'ended-yesterday': [day(-3), day(-1)],
  'begins-tomorrow': [day(1), day(3)],
  'has-no-end': [day(-3), null],
};
const currentPlans = ['ends-today', 'begins-today'];

describe('Action plan list of a distributor', () => {
  const org = useOrg();
  const openModal = vi.fn();
  let store: AccountActionPlansService;
  let page: ComponentFixture<AccountActionPlansPage>;
  let screen: HTMLElement;

  beforeEach(async () => {
    const records = Object.entries(plans).map(([name, [from, to]]) => ({
      Id: name,
      Velmo_fld_distribuidor__c: 'norte',
      Velmo_fld_descripcion__c: name,
      Velmo_fld_inicio__c: from,
      Velmo_fld_fin__c: to,
    }));
    await org.client.steer({ records: { Velmo_obj_planDeAccion__c: records } });
    store = TestBed.inject(AccountActionPlansService);
    store.set(records);
    openModal.mockReset().mockResolvedValue('ana@bar.example');
    TestBed.inject(NotificationsService).openModal = openModal;
    show({ account: new Account({ Id: 'norte' }) });
  });

  function show(inputs: { account?: Account; eventSF?: Visit }): void {
    page = render(AccountActionPlansPage, inputs);
    screen = page.nativeElement as HTMLElement;
  }
  const names = (rows: string) => texts(screen, `${rows} td:first-child`);
  const emailedPlanIds = async () =>
    (await org.client.records('Velmo_obj_planDeAccion__c'))
      .filter((plan) => plan['Velmo_fld_email__c'])
      .map(({ Id }) => Id);

  it('after a tap on "Enviar planes", preselects the plans whose period includes today, and replaces the user’s selection with them after a refresh', async () => {
    expect(names('tr')).toEqual(Object.keys(plans));
    tap(screen, 'Enviar planes');
    expect(names('.ticked')).toEqual(currentPlans);
    tick(screen, 'has-no-end', true);
    tick(screen, 'ends-today', false);
    expect(names('.ticked')).toEqual(['begins-today', 'has-no-end']);

    const refresh = store.getPlansFromSf();
    page.detectChanges();
    expect(names('.ticked')).toEqual(currentPlans);
    // The response must not undo what the user has selected in the meantime.
    tick(screen, 'ends-today', false);
    await refresh;
    await page.whenStable();
    expect(names('.ticked')).toEqual(['begins-today']);
  });

  it('sends the selected plans by email, and on the next attempt only the plan that the org has rejected', async () => {
    tap(screen, 'Enviar planes');
    await org.answer('begins-today', failures['refused by status']);
    const askForRetry = vi.spyOn(TestBed.inject(NotificationsService), 'askForRetry');
    askForRetry.mockResolvedValueOnce(false);
    tap(screen, 'Enviar selección');
    await vi.waitFor(() => expect(askForRetry).toHaveBeenCalledOnce());
    expect(askForRetry.mock.lastCall![0]).toContain('«begins-today»');
    await vi.waitFor(() => expect(names('.ticked')).toEqual(['begins-today']));
    expect(await emailedPlanIds()).toEqual(['ends-today']);
    expect(store.find('begins-today')!.Velmo_fld_email__c).toBeFalsy();
    await vi.waitFor(() => expect(pending()).toEqual([]));
    expect(org.shownMessages).toEqual([]);

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    tap(screen, 'Enviar selección');
    await org.waitForMessages('Plan de acción enviado correctamente');
    expect((await org.client.requests()).map(({ method, body }) => [method, body])).toEqual([
      [
        'PATCH',
        {
          Velmo_fld_fechaultimoenvio__c: day(0),
          Velmo_fld_email__c: 'ana@bar.example',
          Velmo_fld_estadodeenvio__c: '1',
        },
      ],
    ]);
    expect(names('.ticked')).toEqual([]);
    expect(await emailedPlanIds()).toEqual(currentPlans);
  });

  it('sends nothing if the user has selected no plan or entered no email address', async () => {
    tap(screen, 'Enviar planes');
    openModal.mockResolvedValue(undefined);
    tap(screen, 'Enviar selección');
    await vi.waitFor(() => expect(openModal).toHaveBeenCalledOnce());
    await page.whenStable();
    expect(names('.ticked')).toEqual(currentPlans);
    for (const name of currentPlans) tick(screen, name, false);
    tap(screen, 'Enviar selección');
    expect(org.shownMessages).toEqual(['Debe seleccionar al menos un plan de acción']);
    expect(await org.client.requests()).toEqual([]);
  });

  it('shows "–" for each unknown value of a plan', () => {
    store.set([{ Id: 'empty', Velmo_fld_distribuidor__c: 'norte' }]);
    page.detectChanges();
    expect(texts(screen, 'td:not(.actions)')).toEqual(['–', '–', '–', '–']);
  });

  it('has no button to send plans if the distributor has no plans', () => {
    show({ account: new Account({ Id: 'sur' }) });
    expect(texts(screen, 'ion-button')).toEqual(['Añadir plan']);
  });

  it("shows the plans of a visit's distributor, or a message if the visit has no distributor", () => {
    const openActionPlan = vi
      .spyOn(TestBed.inject(ScreensService), 'openActionPlan')
      .mockReturnValue();
    show({ eventSF: new Visit({ Velmo_fld_distribuidor__c: 'norte' }) });
    tap(screen, 'Abrir has-no-end');
    tap(screen, 'Añadir plan');
    expect(openActionPlan.mock.calls).toEqual([
      [{ id: 'has-no-end' }],
      [{ distribuidorId: 'norte' }],
    ]);
    show({ eventSF: new Visit() });
    expect(screen.textContent).toContain('esta visita no tiene ninguno');
    expect(screen.querySelector('ion-button')).toBeNull();
  });
});
