import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import type { VolumenPotencial } from '../../../../models/potential-volume';
import { ApexService } from '../../../../services/org/apex.service';
import { Stores } from '../../../../services/screen/stores';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AccountDetailsService } from '../../account-details.service';
import { AccountVolumesPotencialPage } from './account-volumes-potencial.page';
import { AddPotencialModalComponent } from './add-potencial-modal/add-potencial-modal.component';

const object = 'KX_obj_volPotencial__c';
interface Form {
  potencial: VolumenPotencial;
  save: (input: object) => Promise<boolean>;
}
const creationRequest = `POST /services/data/v53.0/sobjects/${object}`;

describe('Potential volumes page', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let details: AccountDetailsService;
  /**
   * Inputs that the user tries to save in the dialog for a potential volume, one after the other, until the
   * dialog closes.
   */
  let inputs: Partial<VolumenPotencial>[];

  beforeEach(async () => {
    await org.download();
    details = TestBed.inject(AccountDetailsService);
    inputs = [];
    org.dialogResults.set(AddPotencialModalComponent, async ({ potencial, save }: Form) => {
      for (const input of inputs) if (await save({ ...potencial, ...input })) return;
    });
  });

  async function show(index = 0) {
    const account = new Account(
      (await org.client.records('Account')).filter((row) => Number(row['KX_fld_id__c']) > 500000)[
        index
      ],
    );
    const page = render(AccountVolumesPotencialPage, { account });
    const screen = page.nativeElement as HTMLElement;
    const rows = () =>
      [...screen.querySelectorAll('tbody tr:has(.actions)')].map((row) =>
        texts(row, 'td:not(.actions)').map((text) => text.replace(/\s/g, ' ')),
      );
    return {
      page,
      screen,
      rows,
      account,
      litres: () => Object.fromEntries(rows().map((row) => [row.slice(3, 5).join(' '), row[5]])),
      totals: () => texts(screen, 'footer .figure b').map((text) => text.replace(/\s/g, ' ')),
      tap: (name: string) => vi.waitFor(() => tap(screen, name)),
      storedVolumes: async () =>
        (await org.client.records(object)).filter((row) => row['KX_fld_pdv__c'] === account.Id),
    };
  }

  it('lists the potential volumes with their products and totals', async () => {
    const list = await show();
    await vi.waitFor(() => expect(list.rows()).toHaveLength(5));
    expect(list.rows()).toEqual([
      [
        'Facturado por Distribuidor',
        'Barril',
        'Lager',
        'Korvane Clásica',
        'Barril 30 L',
        '1 200,00',
      ],
      ['Paralelo', 'Barril', 'Especiales', 'Vedra Mayor', 'Barril 50 L', '450,00'],
      ['Paralelo', 'Latas', 'Lager', 'Korvane Clásica', 'Latas 33 cl', '237,60'],
      ['Competencia', 'Barril', 'Lager', 'Ribera Lager', 'Barril 30 L', '900,00'],
      ['Competencia', 'Botella', 'Lager', 'Montaraz Lager', 'Botella 1/5', '316,80'],
    ]);
    expect(list.totals()).toEqual(['1 887,60', '1 216,80', '3 104,40']);
    expect(org.loadingTexts).toEqual(['Descargando volumenes potenciales...']);
  });

  it('hides volumes that have neither a type nor a record type', async () => {
    const [line] = await org.client.records(object);
    const untyped = { ...line, Id: 'untyped', KX_fld_tipo__c: null, RecordTypeId: null };
    await org.client.steer({ records: { [object]: [untyped, line] } });
    const list = await show();
    await vi.waitFor(() => expect(list.rows()).toHaveLength(1));
  });

  it('shows no error message if there are no volumes', async () => {
    const list = await show(1);
    await vi.waitFor(() => expect(list.totals()).toEqual(['0,00', '0,00', '0,00']));
    expect(org.shownMessages).toEqual([]);
  });

  it.each(Object.entries(failures))(
    'offers a retry if the download fails: %s',
    async (_, answer) => {
      await org.answer('verTodo', answer);
      const list = await show();
      await org.waitForMessages(
        `Aviso: ${failedRequestMessage('obtener los volumenes potenciales')}`,
      );
      expect(list.totals()).toEqual(['–', '–', '–']);
      await org.client.steer({ answers: [] });
      await list.tap('Volver a intentarlo');
      await vi.waitFor(() => expect(list.rows()).toHaveLength(5));
    },
  );

  it('shows no message if the user has left the page before the download fails', async () => {
    await org.answer('verTodo', { delay: 200, ...failures['refused by status'] });
    const { page } = await show();
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    page.destroy();
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
    expect(org.shownMessages).toEqual([]);
  });

  it.each(Object.entries({ ...failures, lost: lostResponse }))(
    'adds a volume only once, and shows changes and deletions only if the org accepts them (failure: %s)',
    async (name, failure) => {
      const list = await show();
      await vi.waitFor(() => expect(list.rows()).toHaveLength(5));
      const [, first, , rival] = await list.storedVolumes();
      const [node] = (await org.client.records('KX_obj_jerarquiaMateriales__c')).filter(
        (row) => row['KX_fld_nombre__c'] === 'Otras Botellas 75 cl',
      );
      const line = { KX_fld_tipo__c: '1', KX_fld_jm__c: node['Id'] as string };
      await org.answer(creationRequest, { ...failure, times: 1 });
      inputs = [
        { ...line, KX_fld_jm__c: first['KX_fld_jm__c'] as string },
        {
          KX_fld_tipo__c: '3',
          KX_fld_jm__c: rival['KX_fld_jm__c'] as string,
          KX_fld_jm2__c: rival['KX_fld_jm2__c'] as string,
        },
        { ...line, KX_fld_volumen__c: 40 },
        { ...line, KX_fld_volumen__c: 41 },
      ];
      await list.tap('Nueva linea');
      await vi.waitFor(() => expect(org.shownMessages.at(-1)).toBe('¡Creado!'));
      expect(org.shownMessages.slice(0, 2)).toEqual(
        Array(2).fill('Error al crear el registro. Ya se ha creado anteriormente.'),
      );
      const litres = name === 'lost' ? 40 : 41;
      expect((await list.storedVolumes()).map((row) => row['KX_fld_volumen__c'])).toEqual([
        ...[1200, 450, 237.6, 900, 316.8],
        litres,
      ]);
      expect(list.rows().at(-1)![5]).toBe(`${litres},00`);

      org.shownMessages.length = 0;
      const isRejected = name !== 'lost';
      await org.answer(object, { ...failure, times: isRejected ? undefined : 1 });
      inputs = [{ KX_fld_volumen__c: 500 }];
      await list.tap('Editar Vedra Mayor Barril 50 L');
      await vi.waitFor(() =>
        expect(org.shownMessages.at(-1)).toBe(
          isRejected ? 'Algo ha salido mal durante la modificacion' : 'La modificacion fue exitosa',
        ),
      );
      expect(list.rows()[1][5]).toBe(isRejected ? '450,00' : '500,00');

      await org.answer('DELETE', { ...failure, times: isRejected ? undefined : 1 });
      await list.tap('Eliminar Vedra Mayor Barril 50 L');
      await vi.waitFor(() =>
        expect(org.shownMessages.at(-1)).toBe(
          isRejected ? 'No se ha podido borrar' : 'Borrando...',
        ),
      );
      await vi.waitFor(() => expect(list.rows()).toHaveLength(isRejected ? 6 : 5));
      expect(await list.storedVolumes()).toHaveLength(isRejected ? 6 : 5);
    },
  );

  it('does not create a duplicate if the user enters a volume again after a lost response', async () => {
    const list = await show();
    await vi.waitFor(() => expect(list.rows()).toHaveLength(5));
    const [{ Id }] = (await org.client.records('KX_obj_jerarquiaMateriales__c')).slice(-1);
    await org.loseNextCreation();
    for (const [litres, message] of [
      [40, 'Algo ha salido mal cuando se intentaba crear el volumen potencial'],
      [41, '¡Creado!'],
    ] as const) {
      inputs = [{ KX_fld_tipo__c: '1', KX_fld_jm__c: Id as string, KX_fld_volumen__c: litres }];
      await list.tap('Nueva linea');
      await vi.waitFor(() => expect(org.shownMessages.at(-1)).toBe(message));
    }
    const addedVolumes = async () =>
      (await list.storedVolumes()).map((row) => row['KX_fld_volumen__c']).slice(5);
    expect(await addedVolumes()).toEqual([41]);
    expect(list.rows()).toHaveLength(6);

    // If the user deletes the volume and then enters it again, it is created as a new record.
    await list.tap(`Eliminar ${list.rows()[5].slice(3, 5).join(' ')}`);
    await vi.waitFor(async () => expect(await addedVolumes()).toEqual([]));
    await list.tap('Nueva linea');
    await vi.waitFor(async () => expect(await addedVolumes()).toEqual([41]));
  });

  it('shows the reason if the org rejects a change or a deletion', async () => {
    const list = await show();
    await vi.waitFor(() => expect(list.rows()).toHaveLength(5));
    await org.answer(object, { status: 400, body: [{ message: 'El año está cerrado' }] });
    inputs = [{ KX_fld_volumen__c: 500 }];
    await list.tap('Editar Vedra Mayor Barril 50 L');
    await list.tap('Eliminar Vedra Mayor Barril 50 L');
    const rejectionMessages = [
      'Algo ha salido mal durante la modificacion\nEl año está cerrado',
      'No se ha podido borrar\nEl año está cerrado',
    ];
    await vi.waitFor(() =>
      expect(org.shownMessages).toEqual(expect.arrayContaining(rejectionMessages)),
    );
  });
  describe('import of the sales report', () => {
    const requestImport = async (index = 0) => {
      const crm = `${500001 + index}`;
      details.informeVentas = await TestBed.inject(ApexService).requestList(
        `getInformeVentas/${crm}`,
        { extraParses: 1 },
      );
      details.volcar = true;
      await org.client.clearRequests();
    };
    /**
     * Opens the page with the potential volumes, which starts the import, and leaves it while the import is
     * running.
     */
    const leaveDuringImport = async (index: number) => {
      const { page } = await show(index);
      await vi.waitFor(() => expect(details.volcar).toBe(false));
      page.destroy();
    };
    const countWrites = async () =>
      (await org.client.requests()).filter(({ url }) => url.includes(`sobjects/${object}`)).length;

    it('creates one volume for each pack format, and writes nothing if the same report is imported again', async () => {
      await requestImport(1);
      const first = await show(1);
      expect(details.volcar).toBe(false);
      await vi.waitFor(() => expect(first.rows().length).toBeGreaterThan(5));
      const importedLitres = first.litres();
      expect(Object.keys(importedLitres)).toHaveLength(first.rows().length);
      expect((await first.storedVolumes()).length).toBe(await countWrites());
      expect(org.loadingTexts).toEqual([]);

      await requestImport(1);
      const second = await show(1);
      await vi.waitFor(() => expect(second.litres()).toEqual(importedLitres));
      expect(await countWrites()).toBe(0);
      expect(org.shownMessages).toEqual([]);
    });

    it('creates only the missing volumes if the user retries the import after a failure', async () => {
      await requestImport();
      await org.answer(creationRequest, { ...failures['refused by status'], times: 3 });
      const list = await show();
      const failureMessage = 'Algo ha salido mal cuando se intentaba crear el volumen potencial';
      await org.waitForMessages(failureMessage);
      await vi.waitFor(() => expect(list.rows().length).toBeGreaterThan(5));
      const previousCount = list.rows().length;
      await org.client.clearRequests();
      await list.tap('Volver a intentarlo');
      await vi.waitFor(() => expect(list.rows()).toHaveLength(previousCount + 3));
      expect(await countWrites()).toBe(3);
      expect(list.screen.querySelector('app-retry')).toBeNull();
    });

    it('makes the sign-out wait until the import has ended', async () => {
      await requestImport(1);
      await org.answer('verTodo', { delay: 100 });
      await leaveDuringImport(1);
      await TestBed.inject(Stores).waitForSaves();
      expect(await countWrites()).toBeGreaterThan(0);
    });

    it('continues after the user has left the page, and reports a failure on the page that is open then', async () => {
      await requestImport(1);
      await org.answer(creationRequest, { delay: 100 });
      await leaveDuringImport(1);
      const reopenedPage = await show(1);
      await vi.waitFor(() => expect(reopenedPage.rows().length).toBeGreaterThan(5));
      expect(reopenedPage.rows()).toHaveLength((await reopenedPage.storedVolumes()).length);

      await requestImport();
      await org.answer(creationRequest, { delay: 100, ...failures['refused by status'] });
      await leaveDuringImport(0);
      // A retry needs the sales report. Without it, the reopened page has no button for a retry.
      details.informeVentas = [];
      const otherPage = await show();
      await vi.waitFor(() => expect(otherPage.rows()).toHaveLength(5));
      expect(org.shownMessages).toEqual([
        'Algo ha salido mal cuando se intentaba crear el volumen potencial',
      ]);
      expect(otherPage.screen.querySelector('app-retry')).toBeNull();
    });
  });
});
