import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import { unsavedInput } from '../../../../testing/pending';
import { button, field, tap, texts, typeInto } from '../../../../testing/screen';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import type { PicklistEntry } from '../../../models/picklist';
import { AccountDataService } from '../../../services/data/account-data.service';
import { CaseDataService } from '../../../services/data/case-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { Stores } from '../../../services/screen/stores';
import { CaseCreateComponent } from './case-create.component';

const { setTimeout: originalSetTimeout } = globalThis;
const originalReadAsDataURL = FileReader.prototype.readAsDataURL;

describe('Support request form', () => {
  const org = useOrg();
  let form: ComponentFixture<CaseCreateComponent>;
  let screen: HTMLElement;
  let saveEvents: boolean[];

  beforeEach(async () => {
    // Skip the pauses that the application makes before and after it sends a support request.
    vi.spyOn(globalThis, 'setTimeout').mockImplementation(((
      callback: () => void,
      time?: number,
      ...args: []
    ) =>
      originalSetTimeout(
        callback,
        time === 1000 || time === 2000 ? 0 : time,
        ...args,
      )) as typeof setTimeout);
    await org.download();
    await TestBed.inject(PicklistsService).download('Case');
    await org.client.clearRequests();
  });
  afterEach(() => vi.mocked(setTimeout).mockRestore());

  function open(group: string): void {
    saveEvents = [];
    form = TestBed.createComponent(CaseCreateComponent);
    form.componentInstance.save.subscribe((isSent) => saveEvents.push(isSent));
    form.componentRef.setInput('group', group);
    form.autoDetectChanges();
    screen = form.nativeElement as HTMLElement;
  }
  /** Selects an option of a drop-down list. Returns the names of all options in the list. */
  async function choose(caption: string, option: string): Promise<string[]> {
    let options: PicklistEntry[] = [];
    TestBed.inject(NotificationsService).openPopover = (_, inputs) => {
      options = (inputs as unknown as { options: PicklistEntry[] }).options;
      return Promise.resolve(options.find(({ label }) => label === option) as never);
    };
    field(screen, caption)!.click();
    await form.whenStable();
    return options.map(({ label }) => label);
  }
  async function selectFiles(...files: File[]): Promise<void> {
    const fileInput = screen.querySelector<HTMLInputElement>('[type=file]')!;
    Object.defineProperty(fileInput, 'files', { value: files, configurable: true });
    fileInput.dispatchEvent(new Event('change'));
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
    await form.whenStable();
  }
  const attachedNames = () => texts(screen, 'li');
  /** Opens the form and fills in the mandatory fields of a support request about a broken connection. */
  async function fillIn(): Promise<void> {
    open('2');
    await choose('Sub-Grupo 1', 'Sin conexión');
    typeInto(screen, 'Sin red', 'ASUNTO');
    typeInto(screen, 'Desde ayer', 'Descripción');
  }
  const storedCases = () => org.client.records('Case');

  it('offers only sub-groups that belong to the previously selected group or sub-group, and shows the fields that they need', async () => {
    open('4');
    expect(screen.querySelector('h2')!.textContent).toBe('Precios y tarifas');
    expect(await choose('Sub-Grupo 1', 'Precio erróneo')).toEqual([
      'Precio erróneo',
      'Descuento no aplicado',
    ]);
    expect(screen.textContent).toContain('Elija la tarifa');
    await choose('Sub-Grupo 2', 'Tarifa de barril');
    await choose('Sub-Grupo 3', 'Barril de 30 L');
    expect(screen.textContent).toContain('Factura (*)');
    expect(button(screen, 'Adjuntar (*)')).toBeDefined();
    typeInto(screen, '12', 'Importe');

    await choose('Sub-Grupo 2', 'Tarifa de botella');
    expect(field(screen, 'Sub-Grupo 3')).toBeUndefined();
    expect(field(screen, 'Importe')!.value).toBe('');
    await choose('Sub-Grupo 1', 'Descuento no aplicado');
    expect(field(screen, 'Importe')).toBeUndefined();
    expect(screen.textContent).not.toContain('Factura');
  });

  it('lists and marks missing mandatory fields when the user tries to send the support request', async () => {
    const markedFields = () =>
      [...screen.querySelectorAll('[data-refusal]')].map((element) =>
        element.querySelector('label, h2, ion-button')!.textContent.trim(),
      );
    open('4');
    await choose('Sub-Grupo 1', 'Precio erróneo');
    await choose('Sub-Grupo 2', 'Tarifa de barril');
    await choose('Sub-Grupo 3', 'Barril de 30 L');
    typeInto(screen, 'Precio', 'ASUNTO');
    expect(markedFields()).toEqual([]);
    tap(screen, 'Enviar');
    await form.whenStable();
    expect(org.shownMessages).toEqual([
      'Aviso: Deben cumplimentarse los campos obligatorios: Código PH1, Importe, Descripción de la solicitud de Soporte, Punto de Venta, Factura',
    ]);
    expect(markedFields()).toHaveLength(5);
    typeInto(screen, '12', 'Importe');
    await selectFiles(new File(['hola'], 'a.txt'));
    expect(markedFields()).toEqual([
      'Código PH1 (*)',
      'Descripción de la solicitud de Soporte (*)',
      'Punto de Venta (*):',
    ]);
    // The sub-group "Descuento no aplicado" has fewer mandatory fields than the sub-group that was selected
    // before.
    await choose('Sub-Grupo 1', 'Descuento no aplicado');
    expect(markedFields()).toEqual(['Descripción de la solicitud de Soporte (*)']);
    expect(saveEvents).toEqual([]);
  });

  it('offers the sub-groups of every group, and leaves out hidden sub-groups', async () => {
    open('9');
    expect(await choose('Sub-Grupo 1', '')).toEqual(['Copia de contrato']);
    open('3');
    expect(await choose('Sub-Grupo 1', '')).toEqual(['Cambio de titular', 'Cliente duplicado']);
    open('1');
    expect(field(screen, 'Sub-Grupo 1')).toBeUndefined();
    expect(screen.textContent).toContain('No hay sub-grupos');
  });

  it('neither shows nor requires a level whose sub-groups are all switched off in the org', async () => {
    const Velmo_fld_subgrupo_2__c = [
      { value: '1', label: 'Tarifa de barril', validFor: '/w==', active: false },
    ];
    await org.client.steer({ picklists: { Case: { Velmo_fld_subgrupo_2__c } } });
    await TestBed.inject(PicklistsService).download('Case');
    await org.waitForResponses();
    open('4');
    await choose('Sub-Grupo 1', 'Precio erróneo');
    expect(field(screen, 'Sub-Grupo 2')).toBeUndefined();
    typeInto(screen, 'Precio', 'ASUNTO');
    typeInto(screen, 'El barril cuesta menos', 'Descripción');
    tap(screen, 'Enviar');
    await vi.waitFor(() => expect(saveEvents).toEqual([true]));
  });

  it.each([
    [
      'rejected with an error status',
      failures['refused by status'],
      ' por tamaño de los ficheros.',
    ],
    [
      'rejected with a reason',
      { status: 400, body: [{ message: 'El asunto es demasiado largo' }] },
      '.\nEl asunto es demasiado largo',
    ],
    ['rejected by the service', { body: { responseCode: '500' } }, '.'],
    ['answered with unreadable text', failures.unreadable, '.'],
    ['cut off', failures['cut off'], '.'],
  ])(
    'creates exactly one support request when the user tries again, if the first attempt was %s',
    async (_, failure, reason) => {
      await fillIn();
      await selectFiles(new File(['hola'], 'a.txt'));
      const previousCases = await storedCases();
      await org.answer('FileToCase', failure);
      tap(screen, 'Enviar');
      const message = `Error en la llamada al servicio${reason}`;
      await org.waitForMessages(message);
      expect([saveEvents, await storedCases()]).toEqual([[], previousCases]);

      await org.client.steer({ answers: [] });
      tap(screen, 'Enviar', 2);
      await vi.waitFor(() => expect(saveEvents).toEqual([true]));
      const [createdCase, ...others] = (await storedCases()).slice(previousCases.length);
      expect(others).toEqual([]);
      expect(createdCase).toMatchObject({
        Subject: 'Sin red',
        Description: 'Desde ayer',
        Status: '1',
      });
      open('2');
      expect(field(screen, 'ASUNTO')!.value).toBe('');
    },
  );

  it('creates no duplicate when the user tries again after a lost response, but creates another support request if they have changed the text in between', async () => {
    await fillIn();
    const previousCount = (await storedCases()).length;
    const loseResponses = () =>
      org.client.steer({
        answers: [
          { match: 'FileToCase', ...lostResponse },
          { match: 'GET', drop: true, times: 1 },
        ],
      });
    const sendAndFail = async () => {
      const messageCount = org.shownMessages.length;
      tap(screen, 'Enviar');
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(messageCount + 1));
    };
    await loseResponses();
    await sendAndFail();
    typeInto(screen, 'Desde el lunes', 'Descripción');
    await sendAndFail();
    expect(org.shownMessages.at(-1)).toContain('sin sus últimos cambios');
    expect(TestBed.inject(CaseDataService).refreshCases.value).toBe(true);
    await loseResponses();
    await sendAndFail();
    tap(screen, 'Enviar');
    await vi.waitFor(() => expect(saveEvents).toEqual([true]));
    const descriptions = (await storedCases())
      .slice(previousCount)
      .map(({ Description }) => Description);
    expect(descriptions).toEqual(['Desde ayer', 'Desde el lunes']);
  });

  it('attaches only files that can be read and are not too large', async () => {
    await fillIn();
    const broken = new File(['x'], 'roto.pdf');
    const readAsDataURL = vi
      .spyOn(FileReader.prototype, 'readAsDataURL')
      .mockImplementation(function (this: FileReader, file) {
        if (file === broken) this.onerror?.(new ProgressEvent('error') as never);
        else originalReadAsDataURL.call(this, file);
      });
    const big = { name: 'video.mov', size: 50e6 } as File;
    await selectFiles(new File(['hola'], 'a.txt', { type: 'text/plain' }), big, new File([], 'b'));
    expect(org.shownMessages).toEqual([
      expect.stringContaining('4,5 MB en total. Sin adjuntar:\nvideo.mov'),
    ]);
    expect(org.loadingTexts.at(-1)).toBe('Cargando ficheros ... 3 de 3: b');
    await selectFiles(new File(['1'], 'c.txt'), broken, new File(['2'], 'd.txt'));
    expect(org.shownMessages.at(-1)).toBe('Error al cargar los ficheros');
    expect(attachedNames()).toEqual(['a.txt', 'b', 'c.txt']);
    readAsDataURL.mockRestore();

    tap(screen, 'Enviar');
    await vi.waitFor(() => expect(saveEvents).toEqual([true]));
    const files = await org.client.records('Attachment');
    expect(files.map(({ ContentType, Body }) => [ContentType, Body])).toEqual([
      ['text/plain', btoa('hola')],
      [null, null],
      [null, btoa('1')],
    ]);
  });

  it('does not attach a file to the request of the next user if the user signs out while it is being read', async () => {
    await fillIn();
    const file = new File(['hola'], 'a.txt');
    const readAsDataURL = vi.spyOn(FileReader.prototype, 'readAsDataURL').mockReturnValue();
    void TestBed.inject(PagesService).startWork(() => selectFiles(file));
    await vi.waitFor(() => expect(readAsDataURL).toHaveBeenCalled());
    const [reader] = readAsDataURL.mock.contexts as FileReader[];
    readAsDataURL.mockRestore();
    await org.signOut();
    const isRead = new Promise((resolve) => reader.addEventListener('loadend', resolve));
    reader.readAsDataURL(file);
    await isRead;
    open('2');
    await form.whenStable();
    expect(attachedNames()).toEqual([]);
  });

  it('keeps the draft when the user leaves the page, and discards it when they tap "Cancelar"', async () => {
    await fillIn();
    form.destroy();
    expect(!!unsavedInput().length).toBe(true);
    open('2');
    expect(field(screen, 'ASUNTO')!.value).toBe('Sin red');
    tap(screen, 'Cancelar');
    expect(saveEvents).toEqual([false]);
    expect(!!unsavedInput().length).toBe(false);
    open('');
    expect(saveEvents).toEqual([false]);
  });

  it('lists a draft as a pending change, named after its subject or its group, unless the draft is empty', () => {
    const names = () => unsavedInput().map(({ object, name }) => `${object}: ${name}`);
    open('2');
    expect(names()).toEqual([]);
    typeInto(screen, 'Desde ayer', 'Descripción');
    expect(names()).toEqual(['Petición de soporte: Redes y tableta']);
    typeInto(screen, 'Sin red', 'ASUNTO');
    expect(names()).toEqual(['Petición de soporte: Sin red']);
    typeInto(screen, '', 'ASUNTO');
    typeInto(screen, '', 'Descripción');
    expect(names()).toEqual([]);
  });

  it('refreshes the list of support requests if the org accepts a new one after the user has left the page', async () => {
    await fillIn();
    const { refreshCases } = TestBed.inject(CaseDataService);
    tap(screen, 'Enviar');
    form.destroy();
    // If the user signed out at this moment, the sign-out would wait until the org has accepted the support
    // request.
    expect(TestBed.inject(Stores).isSaving).toBe(true);
    await vi.waitFor(() => expect(refreshCases.value).toBe(true));
    expect(TestBed.inject(Stores).isSaving).toBe(false);
    expect(org.shownMessages).toEqual([]);
  });

  it('sends a support request only once if the user reopens the form while it is being sent, and keeps text that they type into the reopened form', async () => {
    const previousCount = (await storedCases()).length;
    const leaveWhileSending = async () => {
      await fillIn();
      await org.answer('FileToCase', { delay: 300 });
      tap(screen, 'Enviar');
      form.destroy();
      open('2');
    };
    await leaveWhileSending();
    tap(screen, 'Enviar');
    await vi.waitFor(() => expect(saveEvents).toEqual([true]));
    expect(await storedCases()).toHaveLength(previousCount + 1);

    await leaveWhileSending();
    typeInto(screen, 'Desde el lunes', 'Descripción');
    await vi.waitFor(() => expect(org.shownMessages.at(-1)).toContain('sin sus últimos cambios'));
    expect(field(screen, 'ASUNTO')!.value).toBe('Sin red');
    expect(await storedCases()).toHaveLength(previousCount + 2);
  });

  it('shows the selected point of sale, and sends the support request without it if the user removes it', async () => {
    const [outlet] = TestBed.inject(AccountDataService).getAccounts();
    org.dialogResults.set(AddImplementacionModalComponent, outlet);
    await fillIn();
    await form.componentInstance.selectAccount();
    await form.whenStable();
    expect(screen.textContent).toContain(outlet.Name);
    org.dialogResults.clear();
    await form.componentInstance.selectAccount();
    await form.whenStable();
    expect(screen.textContent).toContain(outlet.Name);
    tap(screen, 'BORRAR');
    await form.whenStable();
    expect(screen.textContent).toContain('Sin seleccionar');
    tap(screen, 'Enviar');
    await vi.waitFor(() => expect(saveEvents).toEqual([true]));
    const [{ body }] = (await org.client.requests()).filter(({ url }) =>
      url.includes('FileToCase'),
    );
    expect(body).toMatchObject({ account: '' });
  });
});
