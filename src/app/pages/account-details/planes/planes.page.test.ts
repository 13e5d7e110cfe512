import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { componentsIn, render, waitForText, tap, texts } from '../../../../testing/screen';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { optionsOf } from '../../../components/basics/inputs/select-input/select-option';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { SystemBrowser } from '../../../device/system-browser';
import { Account } from '../../../models/account';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AccountDetailsService } from '../account-details.service';
import { PlanesPage } from './planes.page';

const plansTab = 'Planes Tap Forge';
const implementationTab = 'Planes Neveras y Visibilidad';
const summaryTab = 'Resumen Planes Trade';

describe('Trade-marketing plans tab', () => {
  const open = vi.fn();
  beforeEach(() => {
    open.mockReset();
    TestBed.configureTestingModule({
      providers: [AccountDetailsService, { provide: SystemBrowser, useValue: { open } }],
    });
  });
  const org = useOrg();
  afterEach(() => vi.useRealTimers());

  async function show(account = new Account({ Id: 'sol' })) {
    await org.download();
    TestBed.inject(AccountDetailsService).ph1Selected.set(optionsOf('PH-1000', 'PH-1008', 'PH-1'));
    const page = render(PlanesPage, { account });
    const screen = page.nativeElement as HTMLElement;
    const select = () => componentsIn(page, SelectInputComponent<string>)[0];
    return {
      screen,
      ph1: () => select().data(),
      /** Selects a PH1 without waiting for the response with its data. */
      selectPh1: (code: string) => select().data.set(code),
      /** Returns the types of trade-marketing action that the user can request, such as "Terraza". */
      actionTypes: () =>
        texts(screen, '.requests ion-button').map((name) => name.replace('Nueva Solicitud ', '')),
      selectedTabs: () => texts(screen, '[aria-selected=true]'),
      /** Taps buttons one after the other, and waits for each button to appear. */
      async tapInTurn(...names: string[]) {
        for (const name of names) {
          await vi.waitFor(() => tap(screen, name));
          await new Promise((resolve) => setTimeout(resolve));
          await vi.waitFor(() => expect(org.openIndicators).toBe(0));
        }
      },
    };
  }

  it('shows the trade-marketing actions of the selected plan and brand, and clears this selection when the user opens another view', async () => {
    const page = await show();
    page.selectPh1('PH-1000');
    await vi.waitFor(() =>
      expect(page.screen.textContent).toMatch(/CIF:B10000000.*No Bloqueado.*Fidelización/),
    );
    expect(page.actionTypes()).toEqual([]);
    expect(page.screen.textContent).toContain('Elija un plan');
    await page.tapInTurn('Visibilidad');
    expect(page.screen.textContent).toContain('Elija una marca');
    await page.tapInTurn('Lumbre');
    await vi.waitFor(() =>
      expect(page.actionTypes()).toEqual(['Rótulos', 'Terraza', 'Mobiliario']),
    );
    await page.tapInTurn('Eventos');
    expect([page.selectedTabs(), page.actionTypes()]).toEqual([[plansTab, 'Eventos'], []]);

    await page.tapInTurn(summaryTab);
    await vi.waitFor(() => expect(page.screen.querySelectorAll('tr.link')).toHaveLength(5));
    await page.tapInTurn(plansTab);
    await vi.waitFor(() => expect(page.actionTypes()).toHaveLength(6));
    expect([page.ph1(), page.selectedTabs()]).toEqual(['PH-1000', [plansTab]]);
    await page.tapInTurn('Eventos');
    expect(page.actionTypes()).toEqual([]);
  });

  const brand = (accionId: number, accionName: string) => ({ accionId, accionName });
  const [first, second] = [brand(511, 'Lumbre'), brand(512, 'Vedra')];
  const plan = (categoriaName: string, ...acciones: object[]) => ({ categoriaName, acciones });
  it.each([
    ['no plan', [], 'Este PH1 no tiene planes.', []],
    ['a plan without brands', [plan('Eventos')], 'Este plan no tiene presupuestos.', ['Eventos']],
    ['one brand', [plan('Eventos', first)], 'Nueva Solicitud Rótulos', ['Eventos', 'Lumbre']],
    ['two brands', [plan('Eventos', first, second)], 'Elija una marca', ['Eventos']],
    ['two plans', [plan('Eventos', first), plan('Ferias', second)], 'Elija un plan', []],
  ])(
    'selects a plan or a brand automatically if there is only one: %s',
    async (_, planes, text, expectedTabs) => {
      const page = await show();
      await org.client.steer({
        answers: [
          { match: 'accion_id', delay: 1 },
          { match: 'agrupador=acciones', body: { planes } },
        ],
      });
      page.selectPh1('PH-1000');
      await waitForText(page.screen, text);
      expect(page.selectedTabs()).toEqual([plansTab, ...expectedTabs]);
    },
  );

  it('downloads the requests to trade marketing again if the tablet wakes up in a new year', async () => {
    const page = await show();
    await page.tapInTurn(summaryTab);
    page.selectPh1('PH-1000');
    await waitForText(page.screen, 'Fidelización');
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(new Date().getFullYear() + 1, 0, 2) });
    document.dispatchEvent(new Event('visibilitychange'));
    await waitForText(page.screen, 'Este año no hay solicitudes de este PH1.');
    expect([page.ph1(), page.selectedTabs()]).toEqual(['PH-1000', [summaryTab]]);
  });

  it.each([plansTab, summaryTab])(
    'selects the previous PH1 again in the view "%s" if the download for the new PH1 fails',
    async (view) => {
      const page = await show();
      await page.tapInTurn(view);
      page.selectPh1('PH-1000');
      await vi.waitFor(() => expect(page.screen.textContent).toContain('B10000000'));
      // The trade-marketing service doesn't know this PH1, so the download fails.
      page.selectPh1('PH-1');
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
      await vi.waitFor(() => expect(page.ph1()).toBe('PH-1000'));
      expect(page.screen.textContent).toContain('B10000000');

      await page.tapInTurn(view === plansTab ? summaryTab : plansTab);
      await vi.waitFor(() => expect(page.screen.textContent).toMatch(/Fidelización/));
      expect(org.shownMessages).toHaveLength(1);
    },
  );

  it('ignores late responses for a PH1 that is no longer selected', async () => {
    const page = await show();
    const { readingIndicator } = TestBed.inject(LoadingService);
    const lateAnswer = { match: 'PH-1000', delay: 300, times: 1 };
    await org.client.steer({ answers: [lateAnswer] });
    page.selectPh1('PH-1000');
    await vi.waitFor(() => expect(readingIndicator()).toBeDefined());
    page.selectPh1('PH-1008');
    await org.waitForResponses();
    await waitForText(page.screen, /B10000008.*Bloqueado/);

    await org.client.steer({ answers: [lateAnswer] });
    page.selectPh1('PH-1000');
    await vi.waitFor(() => expect(readingIndicator()).toBeDefined());
    tap(page.screen, summaryTab);
    await org.waitForResponses();
    expect([page.ph1(), page.screen.textContent]).toEqual([
      'PH-1008',
      expect.stringContaining('B10000008'),
    ]);
    expect(org.shownMessages).toEqual([]);
  });

  it('does not claim that the point of sale has no PH1 if the download has failed', async () => {
    const page = await show();
    await org.answer('KX_obj_origen__c', failures['refused by status']);
    await TestBed.inject(AccountDetailsService).gotToPlanes('sol');
    await waitForText(page.screen, 'No se han podido descargar los PH1.');
    tap(page.screen, summaryTab);
    await waitForText(page.screen, 'No se han podido descargar los PH1.');
    await org.client.steer({ answers: [] });
    tap(page.screen, 'Volver a intentarlo');
    await waitForText(page.screen, 'No se ha encontrado ningún PH1');
    tap(page.screen, plansTab);
    await waitForText(page.screen, 'No se ha encontrado ningún PH1');
  });

  it('offers to retry failed downloads of plans and budgets', async () => {
    const page = await show();
    page.selectPh1('PH-1000');
    await page.tapInTurn('Eventos');
    await org.answer('AccionesSolicitudes', failures['cut off']);
    const retryAfter = async (text: string) => {
      await vi.waitFor(() => expect(page.screen.textContent).toContain(text));
      await org.client.steer({ answers: [] });
      tap(page.screen, 'Volver a intentarlo');
      await vi.waitFor(() => expect(page.actionTypes()).not.toEqual([]));
    };
    await page.tapInTurn('Lumbre');
    await retryAfter('No se han podido descargar los presupuestos.');
    await page.tapInTurn(summaryTab);
    await org.answer('AccionesSolicitudes', failures['cut off']);
    await page.tapInTurn(plansTab);
    await retryAfter('No se han podido descargar los planes.');
  });

  it.each([
    ['PH-1000', 'Rótulos', 1, []],
    ['PH-1000', 'Terraza', 0, ['Terraza: La campaña de terrazas empieza en primavera.']],
    // The service blocks this trade-marketing action without a reason. Velmo creates the request anyway, and
    // the service decides later.
    ['PH-1000', 'Mobiliario', 1, []],
    [
      'PH-1008',
      'Rótulos',
      0,
      ['Rótulos: Tiene facturas pendientes. Hable con el departamento de créditos.'],
    ],
  ])(
    'creates a request to trade marketing unless the service gives a reason against it: PH1 %s, action "%s", number of requests: %i',
    async (ph1, type, times, expectedMessages) => {
      const page = await show();
      page.selectPh1(ph1);
      await page.tapInTurn('Visibilidad', 'Lumbre', `Nueva Solicitud ${type}`);
      await vi.waitFor(() =>
        expect([open.mock.calls.length, org.shownMessages]).toEqual([times, expectedMessages]),
      );
      const drafts = (await org.client.records('Tapforge_solicitud')).filter(
        ({ subEstado }) => subEstado === 'Borrador',
      );
      expect(drafts).toEqual(Array(times).fill(expect.objectContaining({ ph1, accionTipo: type })));
    },
  );

  it('creates no request to trade marketing if the service has blocked the PH1, even without a reason', async () => {
    const page = await show();
    page.selectPh1('PH-1008');
    await page.tapInTurn('Visibilidad');
    const tipo = { tipoAccionId: 81, tipoAccionName: 'Rótulos' };
    const planes = [{ categoriaId: 5, acciones: [{ accionId: 511, tiposAccion: [tipo] }] }];
    await org.answer('accion_id', { body: { bloqueadoPh1: { valor: true }, planes } });
    await page.tapInTurn('Lumbre', 'Nueva Solicitud Rótulos');
    await org.waitForMessages('Rótulos: PH1 bloqueado');
  });

  it.each([
    [true, 0, [expect.stringContaining('marcado para baja')]],
    [false, 1, []],
  ])(
    'opens the form for a new installation unless the account is marked for closure: marked = %s',
    async (isMarked, times, expectedMessages) => {
      const openModal = vi.spyOn(TestBed.inject(NotificationsService), 'openModal');
      const cuenta = new Account({ Id: 'sol', KX_fld_bloqueado__c: isMarked });
      const page = await show(cuenta);
      await page.tapInTurn(summaryTab, implementationTab);
      expect([openModal.mock.calls, org.shownMessages]).toEqual([
        Array(times).fill([AddImplementacionModalComponent, { cuenta, volver: true }]),
        expectedMessages,
      ]);
      expect(page.selectedTabs()).toEqual([summaryTab]);
    },
  );
});
