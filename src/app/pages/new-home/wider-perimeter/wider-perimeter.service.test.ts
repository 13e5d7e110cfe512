import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { failures, useOrg } from '../../../../testing/org';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../../services/screen/network.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import type { PerimeterFilters } from './perimeter-queries';
import { WiderPerimeterService } from './wider-perimeter.service';

const [, luis, marta] = demoUsers;

describe("Service for accounts outside the user's perimeter", () => {
  const org = useOrg();
  let perimeter: WiderPerimeterService;

  async function signInAs(user: (typeof demoUsers)[number]): Promise<void> {
    await org.signIn(user);
    TestBed.inject(ProfileDataService).myProfile = user.profile;
    perimeter = TestBed.runInInjectionContext(() => new WiderPerimeterService());
  }

  /**
   * Makes the simulated user set these filters in the filter dialog. Without `filters`, they cancel the
   * dialog.
   */
  function answerFilterDialog(filters?: Partial<PerimeterFilters>): void {
    const answer = filters && { codigoPostal: '', gca: '', dis: '', frente: '', ...filters };
    Object.assign(TestBed.inject(NotificationsService), {
      openModal: () => Promise.resolve(answer),
    });
  }

  const countResponse = (expr0: number) => ({
    match: 'count(Id)',
    body: { totalSize: 1, done: true, records: [{ expr0 }] },
  });
  const ids = (rows: { id: string }[]) => rows.map(({ id }) => id);
  const sentChanges = async () =>
    (await org.writes('PATCH')).map(({ url, body }) => [url.split('/sobjects/')[1], body]);

  describe.each([
    {
      user: marta,
      change: { desarrollo: true },
      field: { KX_fld_desarrollo__c: true },
      changedObject: 'Account',
      stampedObjects: ['KX_obj_segmentacion__c', 'Contact', 'KX_obj_relPdvDis__c'],
    },
    {
      user: luis,
      change: { frente: 'KM' },
      field: { KX_fld_frente__c: 'KM' },
      changedObject: 'KX_obj_segmentacion__c',
      stampedObjects: ['Account', 'Contact', 'KX_obj_relPdvDis__c'],
    },
  ])('for a $user.profile user', ({ user, change, field, changedObject, stampedObjects }) => {
    let account: homeAccount;
    beforeEach(async () => {
      await signInAs(user);
      await perimeter.load();
      account = perimeter.allCuentas[2];
      await org.client.clearRequests();
    });

    /**
     * Returns a path for each record of `object` that belongs to the account, such as "Contact/" followed by
     * the ID of the contact.
     */
    async function pathsOf(object: string): Promise<string[]> {
      const key = { Account: 'Id', Contact: 'AccountId' }[object] ?? 'KX_fld_pdv__c';
      return (await org.client.records(object))
        .filter((record) => record[key] === account.id)
        .map(({ Id }) => `${object}/${Id}`);
    }

    it("downloads all accounts that the user doesn't look after yet", async () => {
      const types = await org.client.records('RecordType');
      const outlet = types.find(({ DeveloperName }) => DeveloperName === 'KX_rt_pdv')!['Id'];
      const segmentations = await org.client.records('KX_obj_segmentacion__c');
      const segmentationByAccount = new Map(
        segmentations.map((row) => [row['KX_fld_pdv__c'], row]),
      );
      const outsideAccounts = (await org.client.records('Account')).filter(({ Id, ...row }) =>
        user === marta
          ? row['RecordTypeId'] === outlet && !row['KX_fld_desarrollo__c']
          : ['CC', 'CR'].includes(segmentationByAccount.get(Id)?.['KX_fld_frente__c'] as string),
      );
      expect(outsideAccounts.length).toBeGreaterThan(100);
      expect(ids(perimeter.allCuentas)).toEqual(outsideAccounts.map(({ Id }) => Id));
      const { Name, BillingAddress } = outsideAccounts[2];
      expect(account).toMatchObject({
        name: Name,
        postal: (BillingAddress as Record<string, string>)['postalCode'],
        frente: user === marta ? '' : segmentationByAccount.get(account.id)!['KX_fld_frente__c'],
      });
      expect(org.loadingTexts).toEqual(['Comprobando cuentas...', 'Descargando cuentas...']);
    });

    it('adds an account to the perimeter only once if the user taps twice, and writes a timestamp to its related records, such as contacts', async () => {
      const previousAccounts = perimeter.allCuentas;
      const accepted = perimeter.change(account, change);
      expect(account).toMatchObject(change);
      expect(perimeter.isChanging(account)).toBe(true);
      expect(await perimeter.change(account, { frente: 'CB' })).toBe(false);
      expect(await accepted).toBe(true);

      expect(ids(perimeter.allCuentas)).toEqual(
        ids(previousAccounts).filter((id) => id !== account.id),
      );
      expect(org.shownMessages).toEqual([
        'Modificando...',
        'La modificación fue exitosa. La cuenta ya está en «Mis Clientes».',
      ]);
      const stamp = { Velmo_fld_offlineVelmo__c: expect.stringMatching(/^[\d-]{10}T[\d:]{8}$/) };
      const stamps = (await Promise.all(stampedObjects.map(pathsOf))).flat();
      expect(stamps.length).toBeGreaterThan(2);
      await vi.waitFor(async () => expect(await sentChanges()).toHaveLength(1 + stamps.length));
      const [first, ...others] = await sentChanges();
      expect([first]).toEqual((await pathsOf(changedObject)).map((path) => [path, field]));
      expect(new Map(others as [])).toEqual(new Map(stamps.map((path) => [path, stamp])));
    });

    it('downloads an account immediately after the user has added it to the perimeter, with the same records as the next sign-in', async () => {
      await perimeter.change(account, change);
      const stores = [
        TestBed.inject(AccountDataService),
        TestBed.inject(SegmentacionDataService),
        TestBed.inject(DistribuidorPreferenteDataService),
      ];
      for (const store of stores) {
        const paths = store.list().map(({ Id }) => `${store.apiName}/${Id}`);
        expect(paths).toEqual(await pathsOf(store.apiName));
      }
    });

    it("tells the user that an added account will appear after the next sign-in, if it can't be downloaded now", async () => {
      await org.answer('KX_fld_nif__c', failures['cut off']);
      expect(await perimeter.change(account, change)).toBe(true);
      expect(org.shownMessages.at(-1)).toContain('cuando vuelva a iniciar sesión');
      expect(TestBed.inject(AccountDataService).list()).toEqual([]);
    });

    it.each(Object.entries(failures))(
      'keeps an account in the list if the request that adds it to the perimeter fails: %s',
      async (_, failure) => {
        const previousAccount = { ...account };
        await org.answer('PATCH', failure);
        expect(await perimeter.change(account, change)).toBe(false);
        expect(account).toEqual(previousAccount);
        expect(perimeter.allCuentas).toContain(account);
        expect(org.shownMessages[1]).toBe('Algo ha salido mal durante la modificacion');
      },
    );

    it('does not add an account to the perimeter while the tablet is offline', async () => {
      TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
      const previousAccount = { ...account };
      expect(await perimeter.change(account, change)).toBe(false);
      expect(account).toEqual(previousAccount);
      expect(org.shownMessages).toEqual([expect.stringMatching(/^No tiene conexión online/)]);
      expect(await org.client.requests()).toEqual([]);
    });
  });

  describe('with more than 20,000 accounts', () => {
    beforeEach(async () => {
      await signInAs(marta);
      await org.client.steer({ answers: [countResponse(20_001)] });
      await perimeter.load();
      await vi.waitFor(() => expect(perimeter.disSelect).not.toEqual([]));
    });

    it('downloads only the options for the filter dialog, and lists each option once even if they are downloaded again', async () => {
      expect(perimeter).toMatchObject({ allCuentas: [], muchasCuentas: true });
      const { gcaSelect, disSelect } = perimeter;
      const previousOptions = [[...gcaSelect], [...disSelect]];
      await org.client.clearRequests();
      await perimeter.load();
      await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(3));
      expect([gcaSelect, disSelect]).toEqual(previousOptions);
    });

    it('downloads only accounts that match all filters, and none if the user sets no filter', async () => {
      const [{ value: dis }] = perimeter.disSelect;
      answerFilterDialog({ dis });
      expect(await perimeter.filter()).toBe(true);
      const accountsOfDistributor = perimeter.allCuentas;
      const { id: accountId, postal: codigoPostal } = accountsOfDistributor[0];

      const accounts = await org.client.records('Account');
      const ownerOf = new Map(accounts.map((row) => [row['Id'], row['OwnerId'] as string]));
      const gca = ownerOf.get(accountId)!;
      answerFilterDialog({ dis, gca, codigoPostal });
      await perimeter.filter();
      const expectedAccounts = accountsOfDistributor.filter(
        ({ id, postal }) => ownerOf.get(id) === gca && postal === codigoPostal,
      );
      expect(expectedAccounts.length).toBeLessThan(accountsOfDistributor.length);
      expect(perimeter.allCuentas).toEqual(expectedAccounts);

      // When the user opens the tab "Ver todo" again, the filters for the owner and the postal code are
      // cleared. The filter for the distributor stays.
      await org.client.steer({ answers: [countResponse(20_000)] });
      await perimeter.load();
      expect(perimeter.allCuentas).toEqual(accountsOfDistributor);

      answerFilterDialog();
      expect(await perimeter.filter()).toBe(false);
      expect(perimeter.allCuentas).toEqual(accountsOfDistributor);
      answerFilterDialog({});
      expect(await perimeter.filter()).toBe(true);
      expect(perimeter.allCuentas).toEqual([]);
    });

    it.each<[string, Partial<PerimeterFilters>]>([
      ['', { dis: 'none' }],
      ["con el codigo postal: 0'1", { codigoPostal: "0'1" }],
      ['con el codigo postal: 01 y del GCA: Ana Ruiz', { codigoPostal: '01', gca: 'Ana Ruiz' }],
    ])(
      'names the postal code and the owner of the filters in the message if no account matches: "%s"',
      async (criteria, filters) => {
        const owner = perimeter.gcaSelect.find(({ label }) => label === filters.gca);
        answerFilterDialog({ ...filters, gca: owner?.value ?? '' });
        await perimeter.filter();
        expect(org.shownMessages).toEqual([
          `Aviso: No tienes asignado ningun punto de venta ${criteria}`,
        ]);
      },
    );
  });

  const errorFor = (task: string) => `Error: ${failedRequestMessage(task)}`;
  const accountsError =
    'Error: No se ha podido consultar sus cuentas en la Base de Datos, por favor, vuelva a intentarlo';
  const ownersError =
    'Error: No se ha podido consultar sus GCAs en la Base de Datos, por favor, vuelva a intentarlo mas tarde';

  it.each([
    ['Aviso: No tienes ninguna cuenta asignada', marta, countResponse(0)],
    [`${accountsError} mas tarde`, marta, { match: 'count(Id)', drop: true }],
    [`${accountsError} mas tarde`, marta, { match: 'count(Id)', body: '<html>' }],
    [
      `${accountsError} mas tarde\nSin permiso`,
      marta,
      { match: 'count(Id)', status: 400, body: [{ message: 'Sin permiso' }] },
    ],
    [errorFor('obtener las cuentas'), marta, { match: 'verTodo', status: 500 }],
    [
      errorFor('obtener las cuentas'),
      marta,
      { match: 'verTodo', body: { codigoRespuesta: '500' } },
    ],
    [errorFor('obtener las cuentas'), luis, { match: 'verTodo', drop: true }],
    [errorFor('obtener la segmentacion'), luis, { match: 'select Id, KX', drop: true }],
    [
      'Aviso: Sin datos',
      luis,
      { match: 'verTodo', body: { codigoRespuesta: '204', mensajeRespuesta: 'Sin datos' } },
    ],
  ])('shows "%s" if there are no accounts or the download fails', async (message, user, rule) => {
    await signInAs(user);
    await org.client.steer({ answers: [rule] });
    await perimeter.load();
    expect(perimeter.allCuentas).toEqual([]);
    expect(perimeter.hasDownloadFailed).toBe(message.startsWith('Error'));
    expect(org.shownMessages).toEqual([message]);
  });

  it.each([
    [ownersError, { match: 'Owner.Name', drop: true }],
    [`${accountsError} más tarde`, { match: 'Owner.Name', body: '<html>' }],
  ])(
    'shows "%s" if the list of owners for the filter dialog cannot be downloaded',
    async (message, rule) => {
      await signInAs(luis);
      await org.client.steer({ answers: [countResponse(20_001), rule] });
      await perimeter.load();
      await org.waitForMessages(message);
      expect(perimeter.gcaSelect).toEqual([]);
    },
  );
});
