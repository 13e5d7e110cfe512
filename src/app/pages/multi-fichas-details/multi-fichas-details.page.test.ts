import { signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { failures, useOrg } from '../../../testing/org';
import { unsavedInput } from '../../../testing/pending';
import {
  button,
  field,
  provideAddress,
  render,
  tap,
  texts,
  typeInto,
} from '../../../testing/screen';
import { AddImplementacionModalComponent } from '../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { FichasService } from '../../components/trade/add-implementacion-modal/select-fichas/fichas.service';
import { AccountDataService } from '../../services/data/account-data.service';
import { ContactDataService } from '../../services/data/contact-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import type { ImplementacionFrostel } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { ImplementationRequestService } from '../../services/trade/implementation-request.service';
import { MultiFichasDetailsPage } from './multi-fichas-details.page';

const [terrace, bar, party] = ['Terraza de verano', 'Barra Lumbre', 'Fiestas del barrio'];

describe('Page of a request for promotional material', () => {
  const back = vi.fn();
  const navigateForward = vi.fn();
  const send = vi.fn();
  const consultaStock = vi.fn();
  const isOrderMissing = signal(false);
  const askToGiveUp = vi.fn();
  beforeEach(() => {
    askToGiveUp.mockReset().mockResolvedValue(true);
    isOrderMissing.set(false);
    TestBed.configureTestingModule({
      providers: [
        provideAddress(() => ({ editMode: 'false' })),
        { provide: NavController, useValue: { back, navigateForward } },
        {
          provide: ImplementationRequestService,
          useValue: {
            bloquear: signal(false),
            isOrderMissing,
            askToGiveUp,
            consultaStock,
            crearImplementacionFrostel: send,
          },
        },
      ],
    });
  });
  const org = useOrg();
  let request: ImplementacionFrostelDataService;
  let fixture: ComponentFixture<MultiFichasDetailsPage>;
  let page: HTMLElement;

  beforeEach(async () => {
    for (const mock of [back, navigateForward, send, consultaStock]) mock.mockReset();
    request = TestBed.inject(ImplementacionFrostelDataService);
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_fichaPromocional__c');
    await startRequest([terrace, bar]);
  });

  const outlets = () => {
    const accounts = TestBed.inject(AccountDataService);
    return accounts.getAccountsByRecordType(accounts.recordTypeIdOf('KX_rt_pdv'));
  };
  /**
   * Starts a request for promotional material with the promotional sheets that have these names, as if the
   * user had selected them in the dialog.
   */
  async function startRequest(names: string[], outlet = outlets()[0]): Promise<void> {
    const sheets = TestBed.inject(FichasService);
    const rows = sheets.cargarSelectFichasPromocionales(outlet);
    for (const row of rows) {
      row.seleccionado = names.includes(row.implementacion.Nombre_ficha_promocional);
      await sheets.setInfoAdicional(row);
    }
    request.setListadoImplementacionesFrostel(rows);
    await org.client.clearRequests();
  }
  const enter = () => {
    fixture.componentInstance.ionViewWillEnter();
    fixture.detectChanges();
  };
  function open(): void {
    fixture = render(MultiFichasDetailsPage);
    page = fixture.nativeElement as HTMLElement;
    enter();
  }
  const item = (name: string) =>
    request
      .getListadoImplementacionesFrostel()
      .find(({ implementacion }) => implementacion.Nombre_ficha_promocional === name)!;
  const row = (name: string) =>
    [...page.querySelectorAll('li')].find(({ textContent }) => textContent.includes(name))!;
  const names = () => texts(page, 'h3');
  const enterQuota = (sheet: string, quota: string) =>
    typeInto(row(sheet), quota, 'CUPO SOLICITADO');
  const isEnabled = (name: string) => !button(page, name)!.disabled;
  /** Taps a button and returns the message that the user then sees about missing or wrong input. */
  async function errorAfterTap(name: string): Promise<string> {
    org.shownMessages.length = 0;
    tap(page, name);
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    await fixture.whenStable();
    fixture.detectChanges();
    return org.shownMessages[0];
  }
  const markedFields = () => texts(page, '[data-refusal] label');
  const waitForMaterials = () =>
    vi.waitFor(() => {
      for (const name of [terrace, party]) expect(item(name).botellas).toHaveLength(2);
    });
  /**
   * Simulates a user who enters the amounts of stickers and bottles on the separate page for them, and then
   * comes back.
   */
  function returnWithAmounts(
    sheet: ImplementacionFrostel,
    stickers: string,
    bottles: string,
  ): void {
    const { pegatinas, botellas } = structuredClone(sheet);
    pegatinas[0].CupoSeleccionado = stickers;
    botellas[0].CupoSeleccionado = bottles;
    request.implementacionSubject.next({ pegatinas, botellas });
    enter();
  }

  it('sends the request only if all amounts are valid, and then returns to the previous page', async () => {
    open();
    await waitForMaterials();
    expect(names()).toEqual([terrace, bar]);
    expect(await org.client.requests()).toHaveLength(4);
    enterQuota(terrace, '3');
    enterQuota(bar, '5');
    expect(row(bar).textContent).toContain('Superado máximo por PdV: 4');
    expect(row(terrace).textContent).not.toContain('Cupo no coincide');
    expect(await errorAfterTap('Enviar')).toBe(
      `Aviso: ${terrace}: Cupo no coincide con los complementos\n${bar}: Superado máximo por PdV: 4`,
    );
    expect(row(terrace).textContent).toContain('Cupo no coincide con los complementos');
    enterQuota(bar, '2');
    tap(page, 'Ver Complementos');
    const { VELMO_fld_fichaPromocional__c: ficha } = item(terrace).implementacion;
    await vi.waitFor(() =>
      expect(navigateForward).toHaveBeenCalledWith(['/implementacion-details', { ficha }]),
    );
    returnWithAmounts(item(terrace), '3', '6');
    expect(row(terrace).textContent).toMatch(/Pegatina Lumbre\s*3\s*Botella Vedra Mayor\s*6/);
    expect(request.implementacionSubject.value).toBeNull();
    enterQuota(terrace, '2');
    expect(await errorAfterTap('Consulta de stock')).toContain(`${terrace}: Cupo no coincide`);
    enterQuota(terrace, '3');
    expect([send, consultaStock].flatMap(({ mock }) => mock.calls)).toEqual([]);

    typeInto(page, 'Por la mañana', 'OBSERVACIONES');
    const texts = request
      .getListadoImplementacionesFrostel()
      .map(({ implementacion }) => implementacion.VELMO_fld_mecanicaDeObservaciones__c);
    expect(new Set(texts)).toEqual(new Set(['Por la mañana']));
    expect(!!unsavedInput().length).toBe(true);

    send.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    tap(page, 'Enviar');
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(1));
    await fixture.whenStable();
    expect(back).not.toHaveBeenCalled();
    tap(page, 'Enviar');
    await vi.waitFor(() => expect(back).toHaveBeenCalledTimes(1));
    tap(page, 'Cancelar');
    expect(back).toHaveBeenCalledTimes(1);
    expect(request.getListadoImplementacionesFrostel()).toEqual([]);
  });

  it('lists the missing fields when the user taps a button that needs them, and marks them until they are filled in', async () => {
    open();
    await waitForMaterials();
    expect(markedFields()).toEqual([]);
    expect(await errorAfterTap('Ver Complementos')).toBe(
      `Aviso: Deben cumplimentarse los campos obligatorios: CUPO SOLICITADO de ${terrace}`,
    );
    typeInto(page, ' ', 'TELÉFONO');
    expect(await errorAfterTap('Enviar')).toBe(
      `Aviso: Deben cumplimentarse los campos obligatorios: TELÉFONO DE CONTACTO, CUPO SOLICITADO de ${terrace}, CUPO SOLICITADO de ${bar}`,
    );
    expect(markedFields()).toHaveLength(3);
    enterQuota(bar, '1');
    expect(markedFields()).toHaveLength(2);
    expect(navigateForward).not.toHaveBeenCalled();
  });

  it('requires a contact only if a promotional sheet needs a service order', async () => {
    const [contact] = TestBed.inject(ContactDataService).getContactsByAccountId(outlets()[0].Id);
    contact.MobilePhone = '';
    await startRequest([bar]);
    open();
    enterQuota(bar, '1');
    expect(field(page, 'NOMBRE')!.value).toBe(contact.FirstName);
    tap(page, 'Consulta de stock');
    await vi.waitFor(() => expect(consultaStock).toHaveBeenCalledOnce());
    await fixture.whenStable();
    expect(await errorAfterTap('Enviar')).toContain('obligatorios: TELÉFONO DE CONTACTO');
    item(bar).requiereImplementacion = false;
    fixture.detectChanges();
    expect(page.textContent).not.toContain('CONTACTO');
    tap(page, 'Enviar');
    await vi.waitFor(() => expect(send).toHaveBeenCalledOnce());
  });

  it('adds stickers and bottles to their promotional sheets even if the user selects more sheets during the download', async () => {
    await org.answer('Velmo_obj_material__c', { delay: 200 });
    open();
    enterQuota(terrace, '1');
    let copy: ImplementacionFrostel[] = [];
    org.dialogResults.set(
      AddImplementacionModalComponent,
      ({ implementacionesFrostel }: { implementacionesFrostel: ImplementacionFrostel[] }) => {
        copy = implementacionesFrostel;
        copy[2].seleccionado = true;
        request.setListadoImplementacionesFrostel(copy);
      },
    );
    tap(page, 'Añadir Planes');
    await vi.waitFor(() => expect(names()).toEqual([terrace, bar, party]));
    expect(field(row(terrace), 'CUPO')!.value).toBe('1');
    await waitForMaterials();
    fixture.detectChanges();
    expect(await errorAfterTap('Enviar')).toContain(`${terrace}: Cupo no coincide`);

    returnWithAmounts(copy[0], '1', '2');
    tap(page, `Eliminar ${terrace}`);
    expect(names()).toEqual([bar, party]);
    expect(item(terrace).pegatinas[0].CupoSeleccionado).toBe('1');
    tap(page, `Eliminar ${party}`);
    expect(org.shownMessages.at(-1)).toContain('condicionado');
    expect(names()).toEqual([bar, party]);
  });

  it("has a button to try again if the stickers and bottles of a promotional sheet can't be downloaded", async () => {
    await org.answer('Velmo_obj_material__c', failures['cut off']);
    open();
    enterQuota(terrace, '1');
    await vi.waitFor(() =>
      expect(row(terrace).textContent).toContain('No se han podido descargar'),
    );
    expect(row(bar).textContent).not.toContain('No se han podido descargar');
    await org.client.steer({ answers: [] });
    tap(row(terrace), 'Volver a intentarlo');
    await vi.waitFor(() => expect(item(terrace).botellas).toHaveLength(2));
    fixture.detectChanges();
    expect(row(terrace).textContent).not.toContain('No se han podido descargar');
  });

  it('locks promotional sheets whose installation already exists in the org, and asks for confirmation if the user leaves before the service order is sent', async () => {
    open();
    await waitForMaterials();
    enterQuota(bar, '2');
    item(terrace).creada = true;
    fixture.detectChanges();
    expect(row(terrace).textContent).toContain('Creada');
    expect(row(terrace).querySelector('button, ion-button, input:enabled')).toBeNull();
    expect(isEnabled('Enviar')).toBe(true);

    item(bar).creada = true;
    fixture.detectChanges();
    expect(['Añadir Planes', 'Consulta de stock'].map(isEnabled)).toEqual([true, false]);
    isOrderMissing.set(true);
    fixture.detectChanges();
    expect(page.textContent).toContain('La orden de servicio está pendiente.');
    expect(['Añadir Planes', 'Consulta de stock', 'Enviar'].map(isEnabled)).toEqual([
      false,
      false,
      true,
    ]);
    expect(field(page, 'OBSERVACIONES')!.disabled).toBe(false);
    askToGiveUp.mockResolvedValueOnce(false);
    tap(page, 'Volver');
    await fixture.whenStable();
    expect(back).not.toHaveBeenCalled();
    tap(page, 'Volver');
    await vi.waitFor(() => expect(back).toHaveBeenCalled());
  });

  it('has empty space at the bottom while the on-screen keyboard is open, so that the user can scroll the last fields above it', () => {
    open();
    const { style } = page.querySelector<HTMLElement>('main > div > :last-child')!;
    for (const [event, height] of [
      ['keyboardDidShow', '320px'],
      ['keyboardDidHide', ''],
    ]) {
      window.dispatchEvent(new Event(event));
      fixture.detectChanges();
      expect(style.height).toBe(height);
    }
  });

  it('shows the request that was started last when the user returns to the page, and a notice if there is no request', async () => {
    open();
    typeInto(page, 'Luis', 'NOMBRE');
    enter();
    expect(field(page, 'NOMBRE')!.value).toBe('Luis');
    const other = outlets()[1];
    await startRequest([party], other);
    enter();
    expect(page.textContent).toContain(other.Name);
    expect(names()).toEqual([party]);
    expect(item(party).implementacion.Nombre_contacto).not.toBe('Luis');
    await org.waitForResponses();
    request.setListadoImplementacionesFrostel([]);
    enter();
    expect(page.textContent).toContain('No hay ninguna solicitud en curso');
  });
});
