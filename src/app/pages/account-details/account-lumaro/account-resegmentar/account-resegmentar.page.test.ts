import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { DistribuidorPreferenteDataService } from '../../../../services/data/distribuidor-preferente-data.service';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { ResegmentacionLumaroDataService } from '../../../../services/programme/resegmentacion-lumaro-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { AccountResegmentarPage } from './account-resegmentar.page';

const volumes = 'Lum_obj_resegmentacion__c';
const potentials = 'KX_obj_volPotencial__c';

const operations = [
  {
    button: 'Guardar',
    route: 'postGuardarResegmentar',
    task: 'grabar la resegmentación',
    successMessage: 'Grabación realizada: La resegmentación se ha grabado correctamente.',
    message: 'Resegmentación sin enviar',
  },
  {
    button: 'Resegmentar',
    route: 'postEnviarResegmentar',
    task: 'enviar la resegmentación',
    successMessage: 'Resegmentación realizada: La resegmentación se ha enviado correctamente.',
    message: 'Resegmentación enviada',
  },
];

describe('Expected volumes section of the Lumaro tab', () => {
  const org = useOrg();
  let Id: string;
  /** Result that the next dialog returns. These tests open no real dialogs. */
  let dialogResult: unknown;
  let openModal: ReturnType<typeof vi.spyOn>;

  beforeEach(async () => {
    Id = (await org.client.records(volumes))[0]['Lum_fld_pdv__c'] as string;
    TestBed.inject(RecordTypeDataService).setRecordTypes(await org.client.records('RecordType'));
    TestBed.inject(DistribuidorPreferenteDataService).set([
      { Id: 'r', KX_fld_pdv__c: Id, Lum_fld_disLumaro__c: true },
    ]);
    openModal = vi
      .spyOn(TestBed.inject(NotificationsService), 'openModal')
      .mockImplementation((() => Promise.resolve(dialogResult)) as never);
  });

  // Wait until the potential volumes were saved, which happens in the background.
  afterEach(() => TestBed.inject(ResegmentacionLumaroDataService).volumesWritten);

  async function open() {
    const page = render(AccountResegmentarPage, { account: new Account({ Id }) });
    await page.whenStable();
    const screen = page.nativeElement as HTMLElement;
    const tapAndWait = async (name: string) => {
      tap(screen, name);
      await page.whenStable();
    };
    return {
      tap: tapAndWait,
      products: () => texts(screen, 'tbody td:nth-child(2)'),
      /** Returns the displayed volume of each product, followed by the total. */
      volumes: () => texts(screen, 'td.number').join(' '),
      hasText: (text: string) => screen.textContent.includes(text),
      async enterVolume(index: number, volume: unknown) {
        dialogResult = volume;
        screen.querySelectorAll<HTMLElement>('td button')[index].click();
        await page.whenStable();
      },
      async add(index = -1) {
        const producto = (await org.client.records('Product2')).at(index);
        dialogResult = { producto, distribuidor: '' };
        await tapAndWait('Añadir SKU');
      },
      leave: () => page.destroy(),
    };
  }
  const orgVolumes = async () =>
    (await org.client.records(volumes))
      .filter((row) => row['Lum_fld_pdv__c'] === Id)
      .map((row) => row['Lum_fld_volumen__c']);

  it('shows volumes without decimals, but adds up the exact volumes', async () => {
    const lstVolumenEstimado = [1234.56, 1.6, 1.6].map((volEstimado, index) => ({
      ...{
        id: `${index}`,
        idProducto: `${index}`,
        codigoProducto: '1',
        descripcionProducto: 'Lumbre',
      },
      volEstimado,
    }));
    const body = { wpCod: { codigoRespuesta: '200' }, distribuidores: [], lstVolumenEstimado };
    await org.answer('getResegmentar', { status: 200, body });
    const page = await open();
    expect(page.volumes()).toBe('1.234 1 1 1.237');
    for (const emptyInput of [undefined, '', 0, '0']) await page.enterVolume(0, emptyInput);
    expect([page.volumes(), page.hasText('Sin guardar')]).toEqual(['1.234 1 1 1.237', false]);
    expect(openModal.mock.lastCall![1]).toMatchObject({ data: 1234 });
    await page.enterVolume(1, '-2.5');
    expect([page.volumes(), page.hasText('Sin guardar')]).toEqual(['1.234 -2 1 1.233', true]);
    await page.enterVolume(1, 1.6);
    expect(page.hasText('Sin guardar')).toBe(false);
  });

  it('shows a dash for the name of a deleted product', async () => {
    await org.client.steer({ records: { Product2: [] } });
    const page = await open();
    expect(new Set(page.products())).toEqual(new Set(['–']));
  });

  it.each(operations)(
    'keeps typed volumes until the org has them, and adds no product twice after a lost response: button $button',
    async ({ button, route, task, successMessage, message }) => {
      let page = await open();
      await page.enterVolume(0, '12.5');
      await page.add();
      const editedVolumes = page.volumes();
      expect(editedVolumes).toBe('12 2.500 320 270 0 3.102');
      const previousVolumes = await orgVolumes();
      const rejection = { codigoRespuesta: '1', mensajeRespuesta: 'No' };
      for (const failure of [{ status: 200, body: rejection }, failures['cut off'], lostResponse]) {
        if (failure === lostResponse) await org.loseNextList(route, 'getResegmentar');
        else await org.answer(route, failure);
        await page.tap(button);
        await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
        expect(org.shownMessages.splice(0)).toEqual([
          'body' in failure ? 'Aviso: No' : `Error: ${failedRequestMessage(task)}`,
        ]);
        expect([page.volumes(), page.hasText('Sin guardar')]).toEqual([editedVolumes, true]);
        expect(!!unsavedInput().length).toBe(true);
        if (failure !== lostResponse) expect(await orgVolumes()).toEqual(previousVolumes);
      }
      await org.client.steer({ answers: [] });

      // The user types another volume, leaves the page and comes back.
      await page.enterVolume(4, 8);
      page.leave();
      page = await open();
      expect([page.volumes(), page.hasText('Sin guardar')]).toEqual([
        '12 2.500 320 270 8 3.110',
        true,
      ]);
      await page.tap(button);
      await org.waitForMessages(successMessage);
      await vi.waitFor(() => expect(page.hasText(message)).toBe(true));
      expect(await orgVolumes()).toEqual([12.5, 2500, 320, 270, 8]);
      expect([page.hasText('Sin guardar'), !!unsavedInput().length]).toEqual([false, false]);
    },
  );

  it('does not overwrite volumes that were saved after the page was opened, unless the user has changed the same volumes', async () => {
    const [earlierPage, page] = [await open(), await open()];
    await page.enterVolume(0, 7);
    await org.answer('postGuardarResegmentar', lostResponse);
    await page.tap('Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    await org.client.steer({ answers: [] });
    // The org has saved the volume 7, although the response was lost. The user types the original volume
    // again, which therefore has to be saved, too.
    await page.enterVolume(0, 1800);
    await page.enterVolume(1, 8);
    await page.tap('Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    expect(await orgVolumes()).toEqual([1800, 8, 320, 270]);

    await earlierPage.enterVolume(2, 9);
    await earlierPage.tap('Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(3));
    expect(await orgVolumes()).toEqual([1800, 8, 9, 270]);
  });

  it.each(['Guardar', 'Resegmentar'])(
    'overwrites volumes that a colleague has saved only if the user has changed the same volumes: button "%s"',
    async (button) => {
      const page = await open();
      await page.enterVolume(0, 7);
      await org.client.steer({ changes: { [volumes]: { Lum_fld_volumen__c: 5 } } });
      await page.tap(button);
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
      expect(await orgVolumes()).toEqual([7, 5, 5, 5]);
    },
  );

  it('saves the volumes of all products even if the user leaves the page during the save', async () => {
    const page = await open();
    await page.enterVolume(0, 7);
    await page.add();
    await org.answer('getResegmentar', { delay: 500 });
    const saving = page.tap('Guardar');
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    page.leave();
    await saving;
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(await orgVolumes()).toEqual([7, 2500, 320, 270, 0]);
  });

  it('forgets an added product without a volume when the user leaves the page, but not after a failed save', async () => {
    let page = await open();
    const reopen = async () => {
      page.leave();
      page = await open();
      return page.volumes();
    };
    await page.enterVolume(0, 7);
    await page.add();
    await org.answer('postGuardarResegmentar', failures['cut off']);
    await page.tap('Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(await reopen()).toBe('7 2.500 320 270 0 3.097');
    expect(await reopen()).toBe('7 2.500 320 270 3.097');
  });

  it('updates the potential volumes only after a successful save with "Guardar", not with "Resegmentar"', async () => {
    const page = await open();
    const previousCount = (await org.client.records(potentials)).length;
    await page.tap('Resegmentar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect((await org.client.requests()).some(({ url }) => url.includes('/query'))).toBe(false);

    await org.answer('postGuardarResegmentar', failures['refused by status']);
    await page.tap('Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    await org.waitForResponses();
    expect(await org.client.records(potentials)).toHaveLength(previousCount);

    await org.client.steer({ answers: [] });
    await page.tap('Guardar');
    await vi.waitFor(async () =>
      expect(await org.client.records(potentials)).toHaveLength(previousCount + 2),
    );
  });

  it.each(operations)(
    'downloads the volumes again before each save, and reports a failure of this download as a failed save: button $button',
    async (operation) => {
      const page = await open();
      await org.answer('getResegmentar', failures['cut off']);
      await page.tap(operation.button);
      await org.waitForMessages(`Error: ${failedRequestMessage(operation.task)}`);
    },
  );

  it('saves nothing until the volumes were downloaded', async () => {
    await org.answer('getResegmentar', failures['cut off']);
    const page = await open();
    for (const button of ['Guardar', 'Resegmentar', 'Añadir SKU']) await page.tap(button);
    expect(new Set(org.shownMessages)).toEqual(
      new Set([`Error: ${failedRequestMessage('recuperar la resegmentación')}`]),
    );
    expect((await org.client.requests()).every(({ method }) => method === 'GET')).toBe(true);
    expect(openModal).not.toHaveBeenCalled();
    await org.client.steer({ answers: [] });
    await page.tap('Volver a intentarlo');
    expect(page.volumes()).toBe('1.800 2.500 320 270 4.890');
  });

  it('opens the dialog for adding a product only if a distributor in the Lumaro programme serves the point of sale', async () => {
    const page = await open();
    await page.add();
    expect(openModal).toHaveBeenCalledExactlyOnceWith(AddSkuModalComponent, {
      type: 1,
      listadoSku: expect.objectContaining({ length: 4 }),
      distribuidorSelect: expect.arrayContaining([
        { value: expect.any(String), label: expect.any(String) },
      ]),
    });
    TestBed.inject(DistribuidorPreferenteDataService).set([
      { Id: 'r', KX_fld_pdv__c: Id, Lum_fld_disLumaro__c: false },
    ]);
    await page.add(0);
    expect(org.shownMessages).toEqual(['Distribuidor preferente no encontrado']);
    expect(openModal).toHaveBeenCalledOnce();
  });
});
