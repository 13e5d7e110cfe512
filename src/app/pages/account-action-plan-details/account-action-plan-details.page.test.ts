import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { IonRouterOutlet, NavController } from '@ionic/angular';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import { pending } from '../../../testing/pending';
import {
  button,
  componentsIn,
  provideAddress,
  render,
  tap,
  typeInto,
} from '../../../testing/screen';
import { DateInputComponent } from '../../components/basics/inputs/date-input/date-input.component';
import { AccountActionPlansService } from '../../services/data/account-action-plans.service';
import { EventDataService } from '../../services/data/event-data.service';
import { UserDataService } from '../../services/data/user-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { AccountActionPlanDetailsPage } from './account-action-plan-details.page';

const plan = {
  Id: 'a1f',
  Velmo_fld_distribuidor__c: 'norte',
  Velmo_fld_descripcion__c: 'Grifos',
  Velmo_fld_estado__c: '1',
  Velmo_fld_email__c: 'ana@bar.example',
};

describe('Action plan page', () => {
  let parameters: Record<string, string>;
  let previousPageCount: number;
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [
        provideAddress(() => parameters),
        {
          provide: IonRouterOutlet,
          useValue: { pop: async (steps: number) => steps <= previousPageCount && goBack(steps) },
        },
        { provide: NavController, useValue: { pop: async () => goBack(1) } },
      ],
    }),
  );
  const org = useOrg();
  const goBack = vi.fn();
  let store: AccountActionPlansService;
  let page: ComponentFixture<AccountActionPlanDetailsPage>;
  let screen: HTMLElement;
  let userId: string;

  beforeEach(async () => {
    previousPageCount = 2;
    ({ userId } = TestBed.inject(UserDataService));
    await org.client.steer({
      records: { Velmo_obj_planDeAccion__c: [{ ...plan, OwnerId: userId }] },
    });
    store = TestBed.inject(AccountActionPlansService);
    store.set([{ ...plan, OwnerId: userId }]);
    TestBed.inject(EventDataService).set([{ Id: '00U', Velmo_fld_distribuidor__c: 'sur' }]);
    // Ionic destroys a page when the user goes back from it.
    goBack.mockReset().mockImplementation(() => {
      page.destroy();
      return true;
    });
    await org.client.clearRequests();
  });

  function open(address: Record<string, string>): void {
    parameters = address;
    page = render(AccountActionPlanDetailsPage);
    page.ngZone!.run(() => page.componentInstance.ionViewWillEnter());
    screen = page.nativeElement as HTMLElement;
  }
  const storedPlans = () => org.client.records('Velmo_obj_planDeAccion__c');

  it.each(Object.entries(failures))(
    'keeps a new plan if the save fails (%s), and creates it only once when the user tries again',
    async (_, failure) => {
      open({ distribuidorId: 'norte' });
      typeInto(screen, 'Terrazas');
      await org.answer('sobjects', failure);
      tap(screen, 'Guardar');
      await org.waitForMessages(expect.stringContaining('guardar el plan de acción'));
      expect(goBack).not.toHaveBeenCalled();
      expect(screen.querySelector('textarea')!.value).toBe('Terrazas');
      expect(store.getPlanesDeAccion()).toHaveLength(1);

      await org.client.steer({ answers: [] });
      await org.client.clearRequests();
      tap(screen, 'Guardar', 2);
      await vi.waitFor(() => expect(goBack).toHaveBeenCalledExactlyOnceWith(1));
      expect(await org.writes()).toMatchObject([
        {
          method: 'POST',
          body: {
            Velmo_fld_descripcion__c: 'Terrazas',
            Velmo_fld_distribuidor__c: 'norte',
            Velmo_fld_estado__c: '1',
            Velmo_fld_gestor__c: userId,
            OwnerId: userId,
          },
        },
      ]);
      expect(store.getPlanesDeAccionById('norte').map(({ Id }) => Id)).toEqual(
        (await storedPlans()).map(({ Id }) => Id),
      );
    },
  );

  it.each([
    [2, 2],
    [1, 1],
  ])(
    'after saving a plan that was opened from a visit, goes back two pages, or one if there are no more: %i previous pages, %i steps',
    async (previousPages, steps) => {
      previousPageCount = previousPages;
      open({ idVisita: '00U', aux: '1' });
      tap(screen, 'Guardar');
      await vi.waitFor(() => expect(goBack).toHaveBeenCalledExactlyOnceWith(steps));
      expect((await storedPlans()).at(-1)).toMatchObject({
        Velmo_fld_distribuidor__c: 'sur',
        Velmo_fld_idVisita__c: '00U',
      });
    },
  );

  it.each(['refused by status', 'cut off'] as const)(
    'after a failed attempt to finish a plan (%s), "Guardar" saves the text and does not change the state of the plan',
    async (failure) => {
      open({ id: 'a1f' });
      await org.answer('PATCH', failures[failure]);
      tap(screen, 'Finalizar Plan');
      await vi.waitFor(() =>
        expect(org.shownMessages.at(-1)).toContain('para finalizar el plan de acción'),
      );
      expect(store.find('a1f')!.Velmo_fld_estado__c).toBe('1');

      await org.client.steer({ answers: [] });
      await org.client.clearRequests();
      typeInto(screen, 'Grifos nuevos');
      tap(screen, 'Guardar');
      await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
      const [{ body }] = await org.writes();
      expect(body).toEqual({ Velmo_fld_descripcion__c: 'Grifos nuevos' });
    },
  );

  it('does not overwrite changes that a colleague has saved since the user opened the plan', async () => {
    open({ id: 'a1f' });
    const done = { Velmo_fld_estado__c: '3', Velmo_fld_comentario__c: 'Visto' };
    await org.client.steer({ changes: { Velmo_obj_planDeAccion__c: done } });
    typeInto(screen, 'Grifos nuevos');
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    const saved = { ...done, Velmo_fld_descripcion__c: 'Grifos nuevos' };
    expect(await storedPlans()).toMatchObject([saved]);
    expect(store.find('a1f')).toMatchObject(saved);
  });

  it("shows a colleague's text as soon as the org responds, except in fields that the user has changed", async () => {
    const texts = () => [...screen.querySelectorAll('textarea')].map(({ value }) => value);
    const changes = { Velmo_fld_descripcion__c: 'Barriles', Velmo_fld_comentario__c: 'Visto' };
    await org.client.steer({ changes: { Velmo_obj_planDeAccion__c: changes } });
    await org.answer('query', { hold: true });
    open({ id: 'a1f' });
    typeInto(screen, 'Grifos nuevos');
    expect(texts().slice(0, 2)).toEqual(['Grifos nuevos', '']);
    await org.client.release();
    await vi.waitFor(() => expect(texts().slice(0, 2)).toEqual(['Grifos nuevos', 'Visto']));
    typeInto(screen, 'Visto. Falta el toldo', 'Comentario');
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect(await storedPlans()).toMatchObject([
      {
        Velmo_fld_descripcion__c: 'Grifos nuevos',
        Velmo_fld_comentario__c: 'Visto. Falta el toldo',
      },
    ]);
  });

  it("does not take the user's own date for a colleague's change if the org has saved it, but the response was lost", async () => {
    open({ id: 'a1f' });
    await org.waitForResponses();
    componentsIn(page, DateInputComponent)[0].data.set('2027-02-20');
    await org.client.steer({
      answers: [
        { match: 'PATCH', ...lostResponse },
        // The query before the save succeeds, but not the one after it.
        { match: 'query', delay: 1, times: 1 },
        { match: 'query', drop: true },
      ],
    });
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    page.destroy();
    await org.client.steer({ answers: [] });
    await store.getPlansFromSf();
    open({ id: 'a1f' });
    expect(screen.textContent).not.toContain('Sin guardar');
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect(org.shownMessages).toHaveLength(1);
  });

  it.each(['Velmo_fld_inicio__c', 'Velmo_fld_fin__c'])(
    'tells the user that a colleague has changed the dates too, even if the page has already downloaded them (colleague changes %s)',
    async (field) => {
      const change = { [field]: '2027-02-10' };
      await org.client.steer({ changes: { Velmo_obj_planDeAccion__c: change } });
      await org.answer('query', { hold: true });
      open({ id: 'a1f' });
      componentsIn(page, DateInputComponent)[0].data.set('2027-02-20');
      await org.client.release();
      await vi.waitFor(() => expect(store.find('a1f')).toMatchObject(change));
      tap(screen, 'Guardar');
      await org.waitForMessages(expect.stringContaining('Otra persona ha cambiado las fechas'));
      expect(await storedPlans()).toMatchObject([change]);
    },
  );

  it('saves the text first and then finishes the plan, even if the in-memory store says that it is already finished', async () => {
    store.find('a1f')!.Velmo_fld_estado__c = '3';
    open({ id: 'a1f' });
    typeInto(screen, 'Grifos nuevos');
    tap(screen, 'Finalizar Plan');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect((await org.writes()).map(({ body }) => body)).toEqual([
      { Velmo_fld_descripcion__c: 'Grifos nuevos' },
      { Velmo_fld_estado__c: '3' },
    ]);
  });

  it('goes back as soon as a plan is saved, and refreshes the list of plans meanwhile', async () => {
    open({ id: 'a1f' });
    await org.waitForResponses();
    await org.client.clearRequests();
    typeInto(screen, 'Grifos nuevos');
    await org.answer('query', { delay: 500 });
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    await vi.waitFor(async () =>
      expect((await org.client.requests()).map(({ method, status }) => [method, status])).toEqual([
        ['PATCH', 204],
        ['GET', null],
      ]),
    );
    await org.waitForResponses();
  });

  it("shows no error if a plan was saved, but the list of plans can't be refreshed afterwards", async () => {
    open({ id: 'a1f' });
    typeInto(screen, 'Grifos nuevos');
    await org.answer('query', failures['cut off']);
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect(org.shownMessages).toEqual([]);
    expect(store.find('a1f')!.Velmo_fld_descripcion__c).toBe('Grifos nuevos');
  });

  it('keeps a plan in the list until the org has deleted it', async () => {
    open({ id: 'a1f' });
    await org.answer('DELETE', failures['refused by status']);
    tap(screen, 'Anular Plan');
    await vi.waitFor(() =>
      expect(org.shownMessages.at(-1)).toContain('para anular el plan de acción'),
    );
    expect(store.getPlanesDeAccion()).toHaveLength(1);
    expect(goBack).not.toHaveBeenCalled();
    expect(pending()).toEqual(['Plan de acción: Grifos']);
    tap(screen, 'Volver a Planes de Acción');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect(pending()).toEqual([]);

    await org.client.steer({ answers: [] });
    open({ id: 'a1f' });
    tap(screen, 'Anular Plan');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledTimes(2));
    expect(store.getPlanesDeAccion()).toEqual([]);
    expect(await storedPlans()).toEqual([]);
  });

  it("has no button to delete a new plan or a colleague's plan", () => {
    open({ distribuidorId: 'norte' });
    expect(button(screen, 'Anular Plan')).toBeUndefined();
    store.set([{ ...plan, OwnerId: 'somebody' }]);
    open({ id: 'a1f' });
    expect(button(screen, 'Anular Plan')).toBeUndefined();
  });

  it.each<[string, Record<string, string>]>([
    ['a new plan', { distribuidorId: 'norte' }],
    ['a plan', { id: 'a1f' }],
  ])('keeps unsaved text in %s until the user saves or discards it', async (_, address) => {
    const currentText = () => screen.querySelector('textarea')!.value;
    const isMarked = () => screen.textContent.includes('Sin guardar');
    open(address);
    const previousText = currentText();
    expect([pending(), isMarked()]).toEqual([[], false]);
    typeInto(screen, 'A medias');
    await org.answer('sobjects', failures['refused by status']);
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(pending()).toEqual([`Plan de acción: ${previousText || 'A medias'}`]);
    page.destroy();
    open(address);
    expect([currentText(), isMarked()]).toEqual(['A medias', true]);
    tap(screen, 'Volver a Planes de Acción');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledOnce());
    expect(pending()).toEqual([]);
    open(address);
    expect([currentText(), isMarked()]).toEqual([previousText, false]);
  });

  it('shows the latest saved values in fields that the user has not changed', () => {
    const texts = () => [...screen.querySelectorAll('textarea')].map(({ value }) => value);
    open({ id: 'a1f' });
    page.destroy();
    store.set([{ ...plan, Velmo_fld_descripcion__c: 'Terrazas' }]);
    open({ id: 'a1f' });
    expect(texts().slice(0, 2)).toEqual(['Terrazas', '']);
    typeInto(screen, 'Sombrillas');
    page.destroy();
    store.set([{ ...plan, Velmo_fld_comentario__c: 'Visto' }]);
    open({ id: 'a1f' });
    expect(texts().slice(0, 2)).toEqual(['Sombrillas', 'Visto']);
  });

  it('asks before it goes back without saving, even if the user has changed nothing', async () => {
    const confirmLoss = vi.spyOn(TestBed.inject(NotificationsService), 'confirmLoss');
    open({ idVisita: '00U', aux: '1' });
    confirmLoss.mockResolvedValueOnce(false);
    tap(screen, 'Volver a Planes de Acción');
    await vi.waitFor(() => expect(confirmLoss).toHaveBeenCalledOnce());
    await page.whenStable();
    expect(goBack).not.toHaveBeenCalled();
    tap(screen, 'Volver a Planes de Acción');
    await vi.waitFor(() => expect(goBack).toHaveBeenCalledExactlyOnceWith(1));
    expect(await org.writes()).toEqual([]);
  });
});
