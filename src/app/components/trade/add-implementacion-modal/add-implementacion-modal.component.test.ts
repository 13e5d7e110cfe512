import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { addDays } from 'date-fns';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, tick, typeInto } from '../../../../testing/screen';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DetalleCupoDataService } from '../../../services/data/detalle-cupo-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { ConnectionStatusEnum, NetworkService } from '../../../services/screen/network.service';
import { ScreensService } from '../../../services/screen/screens.service';
import type { ImplementacionFrostel } from '../../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../../services/trade/implementacion-frostel-data.service';
import { ImplementationRequestService } from '../../../services/trade/implementation-request.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { AddImplementacionModalComponent } from './add-implementacion-modal.component';

const [terrace, bar, party, night] = [
  'Terraza de verano',
  'Barra Lumbre',
  'Fiestas del barrio',
  'Noche Vedra',
];

describe('Dialog for a new material request', () => {
  const org = useOrg();
  afterEach(() => vi.useRealTimers());
  const close = vi.fn();
  let openRequest: ReturnType<typeof vi.spyOn>;
  let modal: ComponentFixture<AddImplementacionModalComponent>;

  beforeEach(async () => {
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_fichaPromocional__c');
    await org.client.clearRequests();
    openRequest = vi
      .spyOn(TestBed.inject(ScreensService), 'openImplementationRequest')
      .mockReturnValue();
    close.mockReset().mockResolvedValue(undefined);
  });

  const outlets = () => {
    const accounts = TestBed.inject(AccountDataService);
    return accounts.getAccountsByRecordType(accounts.recordTypeIdOf('KX_rt_pdv'));
  };
  const sheetsInRequest = () =>
    TestBed.inject(ImplementacionFrostelDataService).getListadoImplementacionesFrostel();

  function open(inputs: Record<string, unknown> = {}): void {
    modal = render(AddImplementacionModalComponent, inputs, { close });
  }
  const step = () =>
    (modal.nativeElement as HTMLElement).querySelector(':scope > div:not([hidden])')!;
  function tapOutlet({ Name }: Account): void {
    [...step().querySelectorAll('button')]
      .find(({ textContent }) => textContent.trim().startsWith(Name))!
      .click();
    modal.detectChanges();
  }
  const title = () => step().querySelector('h2')!.textContent;
  const checkboxes = () => [...step().querySelectorAll('ion-checkbox')];
  const selectedNames = () =>
    checkboxes().flatMap((box) => (box.checked ? [box.textContent.trim()] : []));
  /** Waits until the org has received and answered this number of HTTP requests. */
  async function waitForRequests(count: number): Promise<void> {
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(count));
    await org.waitForResponses();
    modal.detectChanges();
  }
  async function waitForError(message: string): Promise<void> {
    await org.waitForMessages(message);
    modal.detectChanges();
  }

  it('shows no promotional sheets until their quotas have been downloaded', async () => {
    const quotas = TestBed.inject(DetalleCupoDataService);
    quotas.clear();
    TestBed.inject(DownloadsService).noteFailure('detallesCupo', () => quotas.refresh());
    await org.answer('Velmo_obj_detalleCupo__c', { ...failures['cut off'], times: 1 });
    open({ cuenta: outlets()[0] });
    const downloadError = 'No se han podido descargar los cupos.';
    await vi.waitFor(() => expect(step().textContent).toContain(downloadError));
    expect(step().textContent).not.toContain('No hay fichas');
    tap(step(), 'Volver a intentarlo');
    await vi.waitFor(() => expect(checkboxes()).toHaveLength(4));
  });

  it('shows the promotional sheets for the selected point of sale, and passes all of them, selected or not, to the page of the material request', async () => {
    open();
    const [first, closingOutlet] = outlets();
    closingOutlet.KX_fld_bloqueado__c = true;
    modal.componentInstance['selectAccount'](closingOutlet);
    expect(org.shownMessages).toEqual([expect.stringContaining('marcado para baja')]);
    expect(title()).toBe('Seleccionar Pdv');

    typeInto(step(), first.Name);
    tapOutlet(first);
    expect(title()).toBe('Seleccionar Fichas');
    tick(step(), bar);
    // Some promotional sheets can only be requested together with others. The user can't continue until the
    // org has answered whether this is one of them.
    tap(step(), 'Aceptar Fichas');
    await waitForRequests(2);
    expect(org.shownMessages).toHaveLength(1);
    tap(step(), 'Aceptar Fichas');
    expect(org.shownMessages.at(-1)).toMatch(/^Aviso: .* condicionado/);

    tick(step(), terrace);
    await waitForRequests(4);
    tap(step(), '< Atrás');
    expect(step().querySelector('input')!.value).toBe(first.Name);
    tapOutlet(first);
    expect(selectedNames()).toEqual([terrace, bar]);
    tap(step(), 'Aceptar Fichas');
    tap(step(), 'Aceptar Fichas');
    await vi.waitFor(() => expect(openRequest).toHaveBeenCalledOnce());
    expect(close).toHaveBeenCalledExactlyOnceWith();
    const flags = sheetsInRequest().map((row) => [
      row.implementacion.Nombre_ficha_promocional,
      row.seleccionado,
      row.implementacionCondicionada,
      row.requiereImplementacion,
      row.tieneMaterialSecundario,
    ]);
    expect(flags).toEqual([
      [terrace, true, false, true, true],
      [bar, true, true, true, false],
      [party, false, false, false, false],
      [night, false, false, false, false],
    ]);
  });

  const [sheetQuery, materialQuery] = ['FROM Velmo_obj_ficha', 'FROM Velmo_obj_material'];
  const noSheet = { body: { totalSize: 0, done: true, records: [] } };
  it.each([
    ...Object.entries(failures).map(([name, failure]) => [sheetQuery, name, failure] as const),
    [materialQuery, 'cut off', failures['cut off']] as const,
    [sheetQuery, 'the promotional sheet was deleted', noSheet] as const,
  ])(
    'deselects a promotional sheet if the query "%s" about its conditions fails: %s',
    async (query, _, failure) => {
      open({ cuenta: outlets()[0], volver: true });
      await org.answer(query, failure);
      tick(step(), terrace);
      expect(selectedNames()).toEqual([terrace]);
      await waitForError(failedRequestMessage('comprobar la ficha'));
      expect(selectedNames()).toEqual([]);
    },
  );

  it('deselects a promotional sheet if the user goes back before its conditions are known', async () => {
    open();
    const [first] = outlets();
    tapOutlet(first);
    await org.answer(sheetQuery, { delay: 300 });
    tick(step(), terrace);
    const { readingIndicator } = TestBed.inject(LoadingService);
    expect(readingIndicator()).toBeDefined();
    tap(step(), '< Atrás');
    await vi.waitFor(() => expect(readingIndicator()).toBeUndefined());
    tapOutlet(first);
    await org.waitForResponses();
    modal.detectChanges();
    expect(selectedNames()).toEqual([]);
  });

  it('keeps promotional sheets selected after a refresh of the quotas, and has a back button unless the caller hides it', async () => {
    open({ cuenta: outlets()[0], volver: true });
    expect(step().textContent).not.toContain('Atrás');
    tick(step(), terrace);
    await waitForRequests(2);
    await TestBed.inject(DetalleCupoDataService).refresh();
    modal.detectChanges();
    expect(selectedNames()).toEqual([terrace]);
    modal.componentRef.setInput('volver', false);
    modal.detectChanges();
    tap(step(), '< Atrás');
    expect(close).toHaveBeenCalledExactlyOnceWith();
  });

  it('updates the list of promotional sheets when the tablet wakes up on a later day, and keeps the selected sheet', async () => {
    open({ cuenta: outlets()[0] });
    tick(step(), night);
    await waitForRequests(2);
    vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 65) });
    document.dispatchEvent(new Event('visibilitychange'));
    modal.detectChanges();
    expect(checkboxes().map(({ textContent }) => textContent.trim())).toEqual([bar, party, night]);
    expect(selectedNames()).toEqual([night]);
  });

  it('deselects a promotional sheet while the tablet is offline, and sends no queries', async () => {
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    open({ cuenta: outlets()[0] });
    // Dispatch the event without the helper `tick`, which redraws the screen earlier than a real tap does.
    const [box] = checkboxes();
    box.checked = true;
    box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
    const offline = 'Para acceder necesitas estar conectado a internet';
    await org.waitForMessages(offline);
    await vi.waitFor(() => expect(selectedNames()).toEqual([]));
    tap(step(), 'Aceptar Fichas');
    expect(org.shownMessages).toEqual([offline, expect.stringContaining('al menos una ficha')]);
    expect(await org.client.requests()).toEqual([]);
  });

  it('lets the user deselect promotional sheets of an unsent material request without sending queries to the org', async () => {
    const draftSheets = [terrace, night].map((Nombre_ficha_promocional) => ({
      implementacion: { Nombre_ficha_promocional },
      seleccionado: true,
    }));
    open({ cuenta: outlets()[0], implementacionesFrostel: draftSheets });
    expect(selectedNames()).toEqual([terrace, night]);
    expect(step().textContent).not.toContain('Atrás');
    tick(step(), night, false);
    tap(step(), 'Aceptar Fichas');
    await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
    expect(sheetsInRequest()).toBe(draftSheets);
    expect(openRequest).not.toHaveBeenCalled();
    expect(draftSheets.map(({ seleccionado }) => seleccionado)).toEqual([true, false]);
    expect(await org.client.requests()).toEqual([]);
  });

  it("opens the previous unsent material request if the user doesn't want to replace it", async () => {
    const previousSheets = [{ implementacion: {}, seleccionado: true }] as ImplementacionFrostel[];
    TestBed.inject(ImplementacionFrostelDataService).setListadoImplementacionesFrostel(
      previousSheets,
    );
    const askToReplace = vi.spyOn(TestBed.inject(ImplementationRequestService), 'askToReplace');
    open({ cuenta: outlets()[0] });
    tick(step(), terrace);
    await waitForRequests(2);
    for (const isReplaced of [false, true]) {
      askToReplace.mockResolvedValueOnce(isReplaced);
      openRequest.mockClear();
      tap(step(), 'Aceptar Fichas');
      await vi.waitFor(() => expect(openRequest).toHaveBeenCalledOnce());
      expect(sheetsInRequest() === previousSheets).toBe(!isReplaced);
    }
  });

  it('returns the selected point of sale for a support request, even if the point of sale is marked for closing', () => {
    open({ crearCaso: true });
    expect(title()).toBe('Seleccionar Pdv para Ticket');
    const [outlet] = outlets();
    outlet.KX_fld_bloqueado__c = true;
    tapOutlet(outlet);
    expect(close).toHaveBeenCalledExactlyOnceWith(outlet);
    expect(openRequest).not.toHaveBeenCalled();
  });
});
