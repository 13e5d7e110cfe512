import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { componentsIn, render, waitForText, tap, texts } from '../../../testing/screen';
import { PresupuestoHorecaComponent } from '../../components/trade/presupuesto-horeca/presupuesto-horeca.component';
import { SystemBrowser } from '../../device/system-browser';
import { ImplementacionDataService } from '../../services/data/implementacion-data.service';
import { TradeRefreshService } from '../../services/trade/trade-refresh.service';
import { FiltroImplementacionesComponent } from './filtro-implementaciones/filtro-implementaciones.component';
import { emptyFilterFor } from './filtro-implementaciones/implementation-filter';
import { PlanesTradePage } from './planes-trade.page';

describe('Page with trade-marketing plans', () => {
  const openPage = vi.fn();
  beforeEach(() => {
    openPage.mockReset();
    TestBed.configureTestingModule({
      providers: [{ provide: SystemBrowser, useValue: { open: openPage } }],
    });
  });
  const org = useOrg();
  afterEach(() => vi.useRealTimers());

  async function open() {
    await org.download();
    const fixture = render(PlanesTradePage);
    const screen = fixture.nativeElement as HTMLElement;
    const page = {
      enter: () => fixture.componentInstance.ionViewWillEnter(),
      leave: () => fixture.componentInstance.ionViewWillLeave(),
      screen,
      tapRequest: () => vi.waitFor(() => screen.querySelector<HTMLElement>('tr.link')!.click()),
      /**
       * Returns the names of the selected tabs. There can be several, because some tabs contain further tabs.
       * For example, "PLANES TF" is inside "SOLICITUDES".
       */
      selectedTabs: () => {
        fixture.detectChanges();
        return [...screen.querySelectorAll('[aria-selected=true]')]
          .filter((tab) => !tab.closest('[hidden]'))
          .map(({ textContent }) => textContent.trim());
      },
      /** Returns the types of trade-marketing action whose budgets the page shows, such as "Terraza". */
      budgets: () =>
        componentsIn(fixture, PresupuestoHorecaComponent)
          .flatMap((budgets) => budgets.tiposPresupuestos())
          .map(({ tipoAccionName }) => tipoAccionName),
      /** Returns the text after "Info Estructura Comercial" in the header, such as "Actualizada". */
      structure: () =>
        screen.querySelector('app-cabecera-planes-horeca dl:last-child dd')!.textContent,
      /** Filters the list of installations by a part of the point of sale's name. */
      filter: (text: string) =>
        componentsIn(fixture, FiltroImplementacionesComponent)[0].filtro.set({
          ...emptyFilterFor('Nombre_pdv'),
          text,
        }),
      /** Returns the titles of the columns by which a table is sorted in ascending order. */
      ascendingColumns: () => texts(screen, '[aria-sort=ascending]'),
      column: (columnNumber: number) => texts(screen, `tbody td:nth-child(${columnNumber})`),
    };
    page.enter();
    return page;
  }
  const countRequests = async (text: string) =>
    (await org.client.requests()).filter(({ url }) => url.includes(text)).length;

  it('shows the plans without waiting for other data, and only the budgets of the second plan if the user quickly taps two plans', async () => {
    const slow = [
      { match: 'CategoriaID=3', delay: 150 },
      { match: 'agrupador=acciones', delay: 1000 },
      { match: 'Fecha_Implementaciones', delay: 3000 },
    ];
    await org.client.steer({ answers: slow });
    const page = await open();
    await waitForText(page.screen, 'Descargando los planes…');
    await waitForText(page.screen, 'Fidelización');
    await waitForText(page.screen, 'Info Estructura Comercial:Actualizada');
    expect(TestBed.inject(TradeRefreshService).horasCorte()).toBeNull();
    expect(org.loadingTexts).toEqual([]);
    tap(page.screen, 'Fidelización');
    tap(page.screen, 'Visibilidad');
    await vi.waitFor(() => expect(page.budgets()).toEqual(['Rótulos', 'Terraza', 'Mobiliario']));
    await org.waitForResponses();
    expect(page.budgets()).toEqual(['Rótulos', 'Terraza', 'Mobiliario']);
  });

  const plan = (categoriaId: number, categoriaName: string) => ({ categoriaId, categoriaName });
  const visibility = plan(5, 'Visibilidad');
  it.each([
    ['no plan', [], 'No hay planes para su estructura comercial.', []],
    ['one plan', [visibility], 'Rótulos', ['Visibilidad']],
    ['two plans', [visibility, plan(8, 'Eventos')], 'Elija un plan para ver', []],
  ])(
    'selects a plan automatically only if there is no other plan: %s',
    async (_, planes, text, selectedPlans) => {
      await org.answer('agrupador=acciones', { body: { planes } });
      const page = await open();
      await waitForText(page.screen, text);
      expect(page.selectedTabs()).toEqual(['ACTIVACIONES', 'PLANES TF', ...selectedPlans]);
      // If there is only one plan, its budgets are downloaded without a tap. A loading indicator would be
      // wrong, because the user may already be in another view.
      expect(org.loadingTexts).toEqual([]);
    },
  );

  it("shows the trade-marketing requests of the new year when the tablet wakes up after New Year's Eve", async () => {
    const page = await open();
    tap(page.screen, 'RESUMEN PLANES TRADE');
    await page.tapRequest();
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(new Date().getFullYear() + 1, 0, 2) });
    document.dispatchEvent(new Event('visibilitychange'));
    await waitForText(page.screen, 'Todavía no hay solicitudes este año.');
  });

  it("has a button to try again if the plans or the budgets can't be downloaded", async () => {
    await org.answer('agrupador=acciones', { ...failures['refused by status'], times: 1 });
    const page = await open();
    await waitForText(page.screen, 'No se han podido descargar los planes.');
    expect(page.structure()).toBe('');
    tap(page.screen, 'Volver a intentarlo');
    await waitForText(page.screen, 'Eventos');
    await org.answer('agrupador=marca', { ...failures.unreadable, times: 1 });
    tap(page.screen, 'Eventos');
    await waitForText(page.screen, 'No se han podido descargar los presupuestos.');
    tap(page.screen, 'Volver a intentarlo');
    await vi.waitFor(() => expect(page.budgets()).toEqual(['Conciertos']));
  });

  it('downloads the plans again when the user returns to the page, and keeps the previous plans if that fails', async () => {
    const page = await open();
    await waitForText(page.screen, 'Eventos');
    tap(page.screen, 'Eventos');
    await vi.waitFor(() => expect(page.budgets()).toEqual(['Conciertos']));
    page.leave();
    await org.answer('agrupador=acciones', { ...failures['refused by status'], times: 1 });
    page.enter();
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    await vi.waitFor(() => expect(page.budgets()).toEqual(['Conciertos']));
    page.leave();
    page.enter();
    await waitForText(page.screen, 'Elija un plan');
    expect(await countRequests('Velmo_obj_detalleCupo__c')).toBe(3);
  });

  it('clears the filter for installations when the user returns to the page', async () => {
    const page = await open();
    await waitForText(page.screen, 'Eventos');
    tap(page.screen, 'SOLICITUDES');
    await waitForText(page.screen, 'Nombre PDV');
    page.filter('Nowhere');
    await waitForText(page.screen, 'No hay resultados.');
    page.leave();
    page.enter();
    await vi.waitFor(() => expect(page.column(1)).toHaveLength(16));
    await vi.waitFor(async () => expect(await countRequests('agrupador=acciones')).toBe(2));
    await org.waitForResponses();
  });

  it('opens a trade-marketing request on the website of the trade-marketing service when the user taps it', async () => {
    const page = await open();
    await waitForText(page.screen, 'Eventos');
    tap(page.screen, 'RESUMEN PLANES TRADE');
    // Wait until the page shows the total cost of this year's trade-marketing requests.
    await waitForText(page.screen, '10.413');
    await page.tapRequest();
    await vi.waitFor(() => expect(openPage).toHaveBeenCalledTimes(1));
    tap(page.screen, 'SOLICITUDES');
    tap(page.screen, 'PLANES TF');
    await page.tapRequest();
    await vi.waitFor(() => expect(openPage).toHaveBeenCalledTimes(2));
    expect(await countRequests('idSolicitud=401')).toBe(2);
  });

  it('shows no error for a download that fails after the user has left the page', async () => {
    await org.answer('agrupador=acciones', { ...failures['refused by status'], delay: 300 });
    const page = await open();
    await waitForText(page.screen, 'Descargando los planes…');
    page.leave();
    await vi.waitFor(async () => expect(await countRequests('agrupador=acciones')).toBe(1));
    await org.waitForResponses();
    expect(org.shownMessages).toEqual([]);
  });

  it("keeps the user's sort order when the list of installations is refreshed", async () => {
    const page = await open();
    tap(page.screen, 'SOLICITUDES');
    await waitForText(page.screen, 'Nombre PDV');
    tap(page.screen, 'Nombre PDV');
    const sorted = page.column(2);
    expect(sorted).toEqual(sorted.toSorted().reverse());
    const rows = await org.client.records('VELMO_obj_implementacion__c');
    await org.client.steer({
      changes: { VELMO_obj_implementacion__c: { Velmo_fld_codigoODSFrostel__c: 'ODS-NEW' } },
    });
    await TestBed.inject(ImplementacionDataService).refresh();
    await vi.waitFor(() => expect(page.column(6)).toEqual(rows.map(() => 'ODS-NEW')));
    expect(page.column(2)).toEqual(sorted);
  });

  it('also sorts the complete list of installations when the user sorts the list in the summary, and remembers the selected view of each tab', async () => {
    const page = await open();
    await waitForText(page.screen, 'Eventos');
    tap(page.screen, 'RESUMEN PLANES TRADE');
    await waitForText(page.screen, 'Ficha Promocional');
    tap(page.screen, 'Ficha Promocional');
    tap(page.screen, 'SOLICITUDES');
    await waitForText(page.screen, 'Nombre PDV');
    const firstRow = [1, 2, 3, 5, 6].map((columnNumber) => page.column(columnNumber)[0]);
    expect(firstRow).toEqual(['Barra Lumbre', 'Bar Marisol', '500025', 'Planificada', 'ODS-204']);
    const names = page.column(1);
    expect(names).toHaveLength(16);
    expect(names).toEqual(names.toSorted());
    tap(page.screen, 'PLANES TF');
    await waitForText(page.screen, 'SOLICITUDES EN CURSO');
    tap(page.screen, 'ACTIVACIONES');
    expect(page.selectedTabs()).toEqual(['ACTIVACIONES', 'RESUMEN PLANES TRADE', 'Año Actual']);
    expect(page.ascendingColumns()).toEqual(['Ficha Promocional']);
    tap(page.screen, 'SOLICITUDES');
    expect(page.selectedTabs()).toEqual(['SOLICITUDES', 'PLANES TF', 'Año Actual']);
    await vi.waitFor(() => expect(page.column(1).length).toBeGreaterThan(2));
    // The list contains only trade-marketing requests in progress, so it has no rejected ones.
    expect(page.column(7)).toContain('Pendiente');
    expect(page.column(7)).not.toContain('Rechazada');
    const thisYear = page.column(2);
    tap(page.screen, 'Histórico');
    await vi.waitFor(() => {
      expect(page.column(2).length).toBeGreaterThan(2);
      expect(page.column(2).filter((id) => thisYear.includes(id))).toEqual([]);
    });
  });
});
