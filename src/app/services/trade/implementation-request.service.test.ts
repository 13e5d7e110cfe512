import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import { waiting } from '../../../testing/pending';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { Material } from '../../models/material';
import { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../data/account-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { PromocionesDataService } from '../data/promociones-data.service';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { ScreensService } from '../screen/screens.service';
import { Stores } from '../screen/stores';
import { connectionFailure } from '../utils/messages';
import type { ImplementacionFrostel } from './cooling-order';
import { DueOrderService } from './due-order.service';
import { ImplementacionFrostelDataService } from './implementacion-frostel-data.service';
import { ImplementationRequestService } from './implementation-request.service';
import { ImplementationRowsService } from './implementation-rows.service';

const [terrace, bar, party, night] = [
  'Terraza de verano',
  'Barra Lumbre',
  'Fiestas del barrio',
  'Noche Vedra',
];
const implementations = 'Velmo_obj_implementacion__c';
const parts = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';
const disturbed = `Añadir implementación: ${connectionFailure}`;
const created = 'Añadir implementación: La implementación se ha creado correctamente';
const ordered = 'Añadir implementación: Orden creada ODS-216';

describe('Request for material', () => {
  const org = useOrg();
  let service: ImplementationRequestService;
  let held: ImplementacionFrostelDataService;
  let account: string;
  let before: number;

  beforeEach(async () => {
    await org.download();
    service = TestBed.inject(ImplementationRequestService);
    held = TestBed.inject(ImplementacionFrostelDataService);
    before = (await org.client.records(implementations)).length;
    const contacts = TestBed.inject(ContactDataService);
    const accounts = TestBed.inject(AccountDataService);
    account = accounts
      .getAccountsByRecordType(accounts.typeId('KX_rt_pdv'))
      .find(({ Id }) => contacts.getContactsByAccountId(Id).length)!.Id;
  });

  /** Prepares a request. Sheets with a quota are selected, with one sticker and two bottles for each unit. */
  async function prepare(quotas: Record<string, number>): Promise<ImplementacionFrostel[]> {
    const materials = (await org.client.records('Velmo_obj_material__c')).map(
      (row) => new Material(row),
    );
    const sheets = TestBed.inject(PromocionesDataService).getPromociones();
    const items = [terrace, bar, party, night].map((name): ImplementacionFrostel => {
      const sheet = sheets.find(({ Name }) => Name === name)!;
      const of = (type: string) =>
        materials
          .filter((one) => one.Velmo_fld_fichaPromocional__c === sheet.Id)
          .filter((one) => one.Velmo_fld_tipo__c === type);
      const [pegatinas, botellas] = [of('Pegatina'), [...of('Botella'), ...of('Copa')]];
      const quota = quotas[name];
      if (quota && pegatinas.length) {
        pegatinas[0].CupoSeleccionado = `${quota}`;
        botellas[0].CupoSeleccionado = `${2 * quota}`;
      }
      const implementacion = Object.assign(new Implementacion(), {
        VELMO_fld_cuenta__c: account,
        VELMO_fld_fichaPromocional__c: sheet.Id,
        VELMO_fld_cupoSolicitado__c: quota,
        VELMO_fld_mecanicaDeObservaciones__c: 'Patio & barra = ¿2?',
        Nombre_contacto: 'Luis Peña',
        Telefono_contacto: '+34 699',
      });
      return {
        implementacion,
        seleccionado: !!quota,
        requiereImplementacion: !!sheet.Velmo_fld_requiereImplementacion__c,
        implementacionCondicionada: false,
        tieneMaterialSecundario: !!pegatinas.length,
        pegatinas,
        botellas,
        maxUnidadesSecundarios: 0,
      };
    });
    held.setListadoImplementacionesFrostel(items);
    return items;
  }

  const send = () => service.crearImplementacionFrostel();
  const made = async () =>
    (await org.client.records(implementations))
      .slice(before)
      .map((row) => [row['Velmo_fld_cupoSolicitado__c'], row['Velmo_fld_codigoODSFrostel__c']]);
  const sent = async (route: string) =>
    (await org.client.requests()).filter(
      ({ method, url }) => method === 'POST' && url.split('?')[0].endsWith(`/${route}`),
    );

  it('downloads missing data about the point of sale before it is sent', async () => {
    await org.answer('KX_obj_segmentacion__c', { drop: true, times: 1 });
    await org.download();
    await prepare({ [party]: 2 });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([created]);
  });

  it('creates the implementations and their service order in one go, with stickers and bottles', async () => {
    await prepare({ [terrace]: 3, [bar]: 1, [party]: 2 });
    const sending = send();
    expect(service.bloquear()).toBe(true);
    expect(await send()).toBe(false);
    expect(await sending).toBe(true);
    expect([service.bloquear(), service.isOrderMissing()]).toEqual([false, false]);
    expect(org.shownMessages).toEqual([created, ordered]);
    expect([org.loading[0], org.loading.at(-1)]).toEqual([
      'Enviando…',
      '¡Hay stock disponible! Guardando implementación',
    ]);

    expect((await made()).sort()).toEqual([
      [1, 'ODS-216'],
      [2, null],
      [3, 'ODS-216'],
    ]);
    const chosen = (await org.client.records(parts))
      .slice(-2)
      .map((row) => [row['Velmo_fld_tipoDeMaterial__c'], row['Velmo_fld_cupoAEnviar__c']]);
    expect(chosen).toEqual([
      ['Botella', 6],
      ['Pegatina', 3],
    ]);
    const rows = (await org.client.records(implementations)).slice(before);
    expect(new Set(rows.map((row) => row['Velmo_fld_mecanicaDeObservaciones__c']))).toEqual(
      new Set(['Patio & barra = ¿2?']),
    );
    const [{ body }] = await sent('postAltaOrdenMaterial');
    const [contact] = TestBed.inject(ContactDataService).getContactsByAccountId(account);
    expect(body).toMatchObject({
      PdsN1: { DirPersContacto: contact.LastName, DirTelf1: contact.MobilePhone },
      OdsHeader: { ContOdsNombre: 'Luis Peña', ContOdsTelefono: '+34 699' },
      PdsN2: { Distribuidor: expect.stringMatching(/./), Comercial: expect.stringMatching(/./) },
    });

    const store = TestBed.inject(ImplementacionDataService);
    await vi.waitFor(() => expect(store.getImplementaciones()).toHaveLength(before + 3));
  });

  it('is listed immediately after it was sent, while the list is still being refreshed', async () => {
    const reading = { match: 'VELMO_obj_implementacion__c', delay: 1000 };
    await org.client.steer({ answers: [reading] });
    await prepare({ [bar]: 1, [party]: 2 });
    await send();
    const rows = TestBed.inject(ImplementationRowsService).all().slice(before);
    expect(rows.map(({ ordenPendiente }) => ordenPendiente)).toEqual([false, false]);
    await org.waitForResponses();
    expect(TestBed.inject(ImplementationRowsService).all()).toHaveLength(before + 2);
  });

  it('sends no service order if no sheet needs one', async () => {
    await prepare({ [party]: 2 });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([created]);
    expect(await made()).toEqual([[2, null]]);
    expect(await sent('crearImplementacionGuardar')).toEqual([]);
  });

  it('sends no service order if there is no material to deliver', async () => {
    await prepare({ [bar]: 1 });
    await org.client.steer({ records: { Velmo_obj_material__c: [] } });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([created]);
    expect(await made()).toEqual([[1, null]]);
    const rows = TestBed.inject(ImplementationRowsService);
    await vi.waitFor(() => expect(rows.all()).toHaveLength(before + 1));
    expect(rows.all().filter(({ ordenPendiente }) => ordenPendiente)).toEqual([]);
  });

  const ko = { codigoRespuesta: 'KO', listaMateriales: [], listaImplementaciones: [] };
  const order = (d: object) => ({ body: { d } });
  /** Failing step, response, message for the user, and number of implementations before the retry. */
  it.each([
    [
      'crearImplementacion ',
      { body: { codigoRespuesta: '500', mensajeRespuesta: 'Cupo agotado' } },
      'Error 500: Cupo agotado',
      1,
    ],
    ['crearImplementacion ', failures['cut off'], disturbed, 1],
    [
      'crearImplementacionGuardar',
      { body: { ...ko, cantidadStock: 'A', stockSecundario: 'B' } },
      'Añadir implementación: A<br><br>B',
      1,
    ],
    [
      'crearImplementacionGuardar',
      { body: { ...ko, codigoRespuesta: 'OK' } },
      'Añadir implementación: Lo sentimos, ha habido un error. Vuelve a intentarlo más tarde.',
      1,
    ],
    ['crearImplementacionGuardar', failures['refused by status'], disturbed, 1],
    [
      'postAltaOrdenMaterial',
      order({ Descrerror: 'Sin ruta' }),
      'Añadir implementación: No se ha podido crear la Orden de Servicio debido al siguiente error: Sin ruta',
      2,
    ],
    ['postAltaOrdenMaterial', order({ Descrerror: '', Idorden: '' }), disturbed, 2],
    ['postAltaOrdenMaterial', { body: '' }, disturbed, 2],
    ['postAltaOrdenMaterial', failures['cut off'], disturbed, 2],
  ])(
    'continues at the failed step when it is sent again: %s with the response %j',
    async (route, rule, failure, count) => {
      await prepare({ [bar]: 1, [party]: 2 });
      await org.answer(route, rule);
      expect(await send()).toBe(false);
      expect(org.shownMessages).toContain(failure);
      expect(await made()).toHaveLength(count);
      expect(service.isOrderMissing()).toBe(route === 'postAltaOrdenMaterial');

      await org.client.steer({ answers: [] });
      // The page replaces the request with a copy when the user selects sheets again.
      held.setListadoImplementacionesFrostel(
        structuredClone(held.getListadoImplementacionesFrostel()),
      );
      expect(await send()).toBe(true);
      expect((await made()).sort()).toEqual([
        [1, 'ODS-216'],
        [2, null],
      ]);
    },
  );

  const routes = ['crearImplementacion ', 'crearImplementacionGuardar', 'postAltaOrdenMaterial'];

  it.each(routes)('creates everything only once if the response of %s is lost', async (route) => {
    await prepare({ [terrace]: 2, [bar]: 1, [party]: 2 });
    await org.answer(route, lostResponse);
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([created, ordered]);
    expect((await made()).sort()).toEqual([
      [1, 'ODS-216'],
      [2, null],
      [2, 'ODS-216'],
    ]);
    const [{ body }] = await sent('postAltaOrdenMaterial');
    const [{ componente }] = (body as { operacion: { componente: object[] }[] }).operacion;
    expect(componente).toMatchObject([
      { codMaterial: '60000', cantidad: '2' },
      { codMaterial: '60002', cantidad: '4' },
      { codMaterial: '60010', cantidad: '1' },
    ]);
  });

  describe('after a lost response and a broken connection', () => {
    /** Lets the org carry out this step, but loses its response. Reading the result fails, too. */
    async function loseConnection(route: string): Promise<void> {
      const asked = { match: `FROM ${implementations}`, delay: 1, times: 1 };
      const cutOff = { match: `FROM ${implementations}`, ...failures['cut off'] };
      await org.client.steer({ answers: [asked, cutOff, { match: route, ...lostResponse }] });
      expect(await send()).toBe(false);
      expect(org.shownMessages).toContain(disturbed);
      org.shownMessages.length = 0;
      expect(await send()).toBe(false);
      expect(org.shownMessages).toEqual([disturbed]);
      await org.client.steer({ answers: [] });
      org.shownMessages.length = 0;
    }

    it.each([
      [routes[0], [created]],
      [routes[1], [ordered]],
    ])('finds the implementations and orders that %s has created', async (route, told) => {
      await prepare({ [terrace]: 3, [party]: 2 });
      await loseConnection(route);
      expect(await send()).toBe(true);
      expect(org.shownMessages).toEqual(told);
      expect((await made()).sort()).toEqual([
        [2, null],
        [3, 'ODS-216'],
      ]);
    });

    /** Sends the same request to the org again, so that its records are the given number of seconds newer. */
    async function comeAgain(route: string, seconds: number): Promise<void> {
      const rows = await org.client.records(implementations);
      const [{ body }] = await sent(route);
      await org.client.send('POST', `/services/apexrest/${route}`, { body });
      const again = (await org.client.records(implementations)).slice(rows.length);
      const first = rows.at(-1)!['CreatedDate'] as string | null;
      const time = (first ? Date.parse(first) : Date.now()) + 1000 * seconds;
      for (const row of again) row['CreatedDate'] = new Date(time).toISOString();
      await org.client.steer({ records: { [implementations]: [...rows, ...again] } });
    }

    it('deletes duplicates, and implementations that the user has changed since', async () => {
      const [first] = await prepare({ [terrace]: 3, [party]: 2 });
      await loseConnection(routes[1]);
      await comeAgain(routes[1], 0);
      expect(await made()).toHaveLength(3);
      first.botellas[0].CupoSeleccionado = '5';
      expect(await send()).toBe(true);
      expect((await made()).sort()).toEqual([
        [2, null],
        [3, 'ODS-216'],
      ]);
      const chosen = (await org.client.records(parts)).slice(-2);
      expect(chosen.map((row) => row['Velmo_fld_cupoSolicitado__c'])).toEqual([5, 3]);
    });

    it('shows the number of an existing order, even if a duplicate could not be deleted at first', async () => {
      await prepare({ [bar]: 1 });
      await loseConnection(routes[2]);
      await comeAgain(routes[1], 0);
      await org.answer('DELETE', failures['cut off']);
      expect(await send()).toBe(false);
      await org.client.steer({ answers: [] });
      expect(await send()).toBe(true);
      expect(org.shownMessages).toEqual([disturbed, ordered]);
      expect(await made()).toEqual([[1, 'ODS-216']]);
    });

    it.each([
      ['an equal one', 1],
      ['a different one', 3],
    ])(
      'keeps implementations that the user created on another tablet, and creates %s',
      async (_, quota) => {
        const [, { implementacion }] = await prepare({ [bar]: 1, [party]: 2 });
        await loseConnection(routes[1]);
        await comeAgain(routes[0].trim(), 60);
        await comeAgain(routes[1], 60);
        implementacion.VELMO_fld_cupoSolicitado__c = quota;
        expect(await send()).toBe(true);
        const all = [
          [1, null],
          [2, null],
          [2, null],
          [quota, 'ODS-216'],
        ];
        expect((await made()).sort()).toEqual(all.sort());
      },
    );
  });

  it('is not created twice if the org completes it after the connection broke', async () => {
    await prepare({ [party]: 2 });
    await org.answer(routes[0], { delay: 400, lose: true });
    const network = TestBed.inject(NativeHttp);
    const request = network.request.bind(network);
    // The tablet notices immediately that the connection is lost.
    vi.spyOn(network, 'request').mockImplementation((sending) => {
      const answer = request(sending);
      if (!sending.url.endsWith('/crearImplementacion')) return answer;
      answer.catch(() => undefined);
      return Promise.reject(new HttpFailure(0, 'No connection'));
    });
    expect(await send()).toBe(false);
    expect(await made()).toEqual([]);
    await vi.waitFor(async () => expect(await made()).toHaveLength(1));
    expect(await send()).toBe(true);
    expect(await made()).toHaveLength(1);
  });

  it('is created with the latest amounts after the deletion of an outdated version was interrupted', async () => {
    const [first] = await prepare({ [terrace]: 3 });
    const bottles = (amount: string) => (first.botellas[0].CupoSeleccionado = amount);
    const asked = `FROM ${implementations}`;
    await org.client.steer({
      answers: [
        { match: asked, delay: 1, times: 1 },
        { match: asked, ...failures['cut off'], times: 1 },
        { match: routes[1], ...lostResponse, times: 1 },
        { match: `DELETE`, delay: 1, times: 2 },
        { match: `DELETE`, ...failures['cut off'] },
      ],
    });
    await send();
    bottles('5');
    expect(await send()).toBe(false);
    await org.client.steer({ answers: [] });
    bottles('6');
    expect(await send()).toBe(true);
    expect(await made()).toEqual([[3, 'ODS-216']]);
    const chosen = (await org.client.records(parts)).slice(-2);
    expect(chosen.map((row) => row['Velmo_fld_cupoSolicitado__c'])).toEqual([6, 3]);
  });

  it('can be reopened to send its missing service order, even on another tablet', async () => {
    const openRequest = vi
      .spyOn(TestBed.inject(ScreensService), 'openImplementationRequest')
      .mockReturnValue();
    const store = TestBed.inject(ImplementacionDataService);
    const due = () =>
      TestBed.inject(ImplementationRowsService)
        .all()
        .filter(({ ordenPendiente }) => ordenPendiente);
    const open = (row = due()[0]) => TestBed.inject(DueOrderService).open(row);
    expect(due()).toEqual([]);

    const here = await prepare({ [terrace]: 3, [bar]: 1 });
    await org.answer(routes[2], order({ Descrerror: 'Sin ruta' }));
    await send();
    await org.client.steer({ answers: [] });
    await vi.waitFor(() => expect(due()).toHaveLength(2));
    await open();
    expect(held.getListadoImplementacionesFrostel()).toBe(here);

    held.setListadoImplementacionesFrostel([]);
    const [stale] = due();
    await org.answer('Velmo_obj_material__c', failures['cut off']);
    await open();
    expect(org.shownMessages.at(-1)).toContain('abrir la solicitud');
    expect(openRequest).toHaveBeenCalledTimes(1);
    await org.client.steer({ answers: [] });
    await Promise.all([open(), open()]);
    expect(openRequest).toHaveBeenCalledTimes(2);
    expect(service.isOrderMissing()).toBe(true);
    for (const { implementacion } of held.getListadoImplementacionesFrostel())
      Object.assign(implementacion, {
        VELMO_fld_mecanicaDeObservaciones__c: 'Patio & barra = ¿2?',
        Nombre_contacto: 'Luis Peña',
        Telefono_contacto: '+34 699',
      });
    expect(await send()).toBe(true);
    const [first, second] = await sent(routes[2]);
    expect([second.url, second.body]).toEqual([first.url, first.body]);
    expect(org.shownMessages.at(-1)).toBe(ordered);
    await vi.waitFor(() => expect(due()).toEqual([]));

    held.setListadoImplementacionesFrostel([]);
    await open(stale);
    expect(org.shownMessages.at(-1)).toBe('La orden de servicio ya se ha enviado.');
    expect(openRequest).toHaveBeenCalledTimes(2);
    expect(store.getImplementaciones()).toHaveLength(before + 2);
  });

  describe('if the org stores the order number later', () => {
    const numbers = async (number: string | null) => {
      const rows = await org.client.records(implementations);
      for (const row of rows.slice(before)) row['Velmo_fld_codigoODSFrostel__c'] = number;
      await org.client.steer({ answers: [], records: { [implementations]: rows } });
      await TestBed.inject(ImplementacionDataService).refresh();
    };
    const rows = () => TestBed.inject(ImplementationRowsService).all().slice(before);

    it('is not ordered a second time', async () => {
      await prepare({ [bar]: 1 });
      expect(await send()).toBe(true);
      await numbers(null);
      const shown = () =>
        rows().map((row) => [row.ordenPendiente, row.Velmo_fld_codigoODSFrostel__c]);
      expect(shown()).toEqual([[false, 'ODS-216']]);
      held.setListadoImplementacionesFrostel([]);
      await TestBed.inject(DueOrderService).open(rows()[0]);
      expect(org.shownMessages.at(-1)).toBe('La orden de servicio ya se ha enviado.');
      expect(held.getListadoImplementacionesFrostel()).toEqual([]);
      await numbers('ODS-300');
      expect(shown()).toEqual([[false, 'ODS-300']]);
    });

    it('keeps the ordered implementations when other sheets are sent again', async () => {
      await prepare({ [bar]: 1, [party]: 2 });
      await org.client.steer({
        answers: [
          { match: `FROM ${implementations}`, delay: 1, times: 1 },
          { match: `FROM ${implementations}`, ...failures['cut off'] },
          { match: routes[0], ...failures['cut off'] },
        ],
      });
      expect(await send()).toBe(false);
      expect(org.shownMessages).toEqual([disturbed, ordered]);
      await numbers(null);
      expect(await send()).toBe(true);
      expect((await made()).sort()).toEqual([
        [1, null],
        [2, null],
      ]);
    });
  });

  it('only orders implementations that were not ordered from another tablet in the meantime', async () => {
    await prepare({ [terrace]: 3, [bar]: 1 });
    await org.answer(routes[2], order({ Descrerror: 'Sin ruta' }));
    await send();
    const rows = await org.client.records(implementations);
    rows[before]['Velmo_fld_codigoODSFrostel__c'] = 'ODS-300';
    await org.client.steer({ answers: [], records: { [implementations]: rows } });
    org.shownMessages.length = 0;
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([
      'Añadir implementación: Orden creada ODS-300',
      'Añadir implementación: Orden creada ODS-301',
    ]);
    expect(await made()).toEqual([
      [3, 'ODS-300'],
      [1, 'ODS-301'],
    ]);
    const { body } = (await sent(routes[2])).at(-1)!;
    const [{ componente }] = (body as { operacion: { componente: object[] }[] }).operacion;
    expect(componente).toMatchObject([{ codMaterial: '60010', cantidad: '1' }]);
  });

  it('sends one service order for pending implementations and a sheet that was added later', async () => {
    const [, , , added] = await prepare({ [bar]: 1 });
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    added.seleccionado = true;
    added.implementacion.VELMO_fld_cupoSolicitado__c = 2;
    await org.client.steer({ answers: [] });
    expect(await send()).toBe(true);
    expect(await made()).toEqual([
      [1, 'ODS-216'],
      [2, 'ODS-216'],
    ]);
  });

  it('keeps implementations that the user has requested elsewhere in the meantime', async () => {
    const [, , { implementacion }] = await prepare({ [bar]: 1, [party]: 2 });
    const elsewhere = (quota: string) =>
      org.client.send('POST', '/services/apexrest/crearImplementacion', {
        body: {
          Velmo_fld_cuenta__c: account,
          Velmo_fld_fichaPromocional__c: implementacion.VELMO_fld_fichaPromocional__c,
          Velmo_fld_cupoSolicitado__c: quota,
        },
      });
    await org.answer('postAltaOrdenMaterial', order({ Descrerror: 'Sin ruta' }));
    await send();
    await elsewhere('2');
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    await org.client.steer({ answers: [] });
    expect(await send()).toBe(true);
    expect((await made()).sort()).toEqual([
      [1, 'ODS-216'],
      [2, null],
      [2, null],
    ]);

    await prepare({ [party]: 2 });
    await org.client.steer({
      answers: [
        { match: `FROM ${implementations}`, delay: 1, times: 1 },
        { match: `FROM ${implementations}`, ...failures['cut off'] },
        { match: routes[0], ...failures['cut off'] },
      ],
    });
    expect(await send()).toBe(false);
    await org.client.steer({ answers: [] });
    await elsewhere('3');
    expect(await send()).toBe(true);
    expect((await made()).slice(3).sort()).toEqual([
      [2, null],
      [3, null],
    ]);
  });

  it.each([
    ['the request is discarded', () => held.setListadoImplementacionesFrostel([])],
    ['the user has changed', () => TestBed.inject(Stores).clearAll()],
  ])('asks about its missing service order, but no longer after %s', async (_, end) => {
    await prepare({ [bar]: 1 });
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    expect(service.isOrderMissing()).toBe(true);
    org.shownMessages.length = 0;
    expect(await service.askToGiveUp()).toBe(true);
    expect(await service.askToReplace()).toBe(true);
    const question = expect.stringMatching(/La orden de servicio de .* todavía no se ha enviado/);
    expect(org.shownMessages).toEqual([question, question]);
    end();
    expect(service.isOrderMissing()).toBe(false);
    await service.askToGiveUp();
    await service.askToReplace();
    expect(org.shownMessages).toHaveLength(2);
  });

  it('is listed as pending under the name of its point of sale until the org has everything', async () => {
    const listed = () => waiting().map(({ object, name, operation }) => [object, name, operation]);
    const { Name } = TestBed.inject(AccountDataService).getAccountById(account)!;
    expect(listed()).toEqual([]);
    await prepare({ [bar]: 1, [party]: 2 });
    expect(listed()).toEqual([['Solicitud de material', Name, 'Crear']]);
    expect(await service.askToGiveUp()).toBe(true);
    expect(org.shownMessages).toEqual([]);
    await service.askToReplace();
    expect(org.shownMessages).toEqual([
      expect.stringContaining(`La solicitud de material para ${Name} todavía no se ha enviado`),
    ]);
    await org.client.steer({
      answers: [routes[0], routes[2]].map((match) => ({ match, ...failures['cut off'] })),
    });
    await send();
    expect(listed()).toEqual([
      ['Solicitud de material', Name, 'Crear'],
      ['Orden de servicio', Name, 'Crear'],
    ]);
    await org.answer(routes[2], failures['cut off']);
    await send();
    expect(listed()).toEqual([['Orden de servicio', Name, 'Crear']]);
    await org.client.steer({ answers: [] });
    await send();
    expect(listed()).toEqual([]);
  });

  it('does not navigate after sending if the user has discarded it in the meantime', async () => {
    await prepare({ [party]: 1 });
    const sending = send();
    held.setListadoImplementacionesFrostel([]);
    expect(service.bloquear()).toBe(false);
    expect(await sending).toBe(false);
    expect(await made()).toHaveLength(1);
  });

  const none = { body: { totalSize: 0, done: true, records: [] } };
  it.each([
    [
      'relPdvDis',
      none,
      'Error implementación: Revisa los datos del PdV. Asegúrate que no esté duplicado y que tenga un distribuidor asociado.',
    ],
    ['relPdvDis', failures['cut off'], connectionFailure],
    ['Velmo_obj_material__c', failures['refused by status'], disturbed],
    [`FROM ${implementations}`, failures.unreadable, disturbed],
  ])('is not sent if the query for "%s" gets the response %j', async (question, rule, told) => {
    await prepare({ [bar]: 1, [party]: 1 });
    await org.answer(question, rule);
    expect(await send()).toBe(false);
    expect(org.shownMessages).toEqual([told]);
    expect(await made()).toEqual([]);
    expect(service.bloquear()).toBe(false);
  });

  it('is not sent without a connection, and the user sees why', async () => {
    await prepare({ [bar]: 1 });
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    await org.client.clearRequests();
    const offline = 'Para acceder necesitas estar conectado a internet';
    expect(await send()).toBe(false);
    expect(org.shownMessages).toEqual([offline]);
    await service.consultaStock();
    expect(org.shownMessages).toEqual([offline, offline, disturbed]);
    expect(await org.client.requests()).toEqual([]);
  });

  describe('stock query', () => {
    const stock = (units: Record<string, number>) =>
      org.client.steer({
        records: {
          Frostel_stock: Object.entries(units).map(([codigo, unidades]) => ({ codigo, unidades })),
        },
      });
    const answer = (body: object) => () => org.answer('postConsultaStock', { body });

    it.each([
      ['Hay stock disponible para llevar a cabo la implementación', () => stock({ 60000: 2 })],
      ['Sin stock de 60000', () => stock({ 60000: 0, 60010: 1 })],
      [
        'Sin stock de 60000<br><br>Sin stock de 60002',
        () => stock({ 60000: 0, 60010: 1, 60002: 5 }),
      ],
      [
        'No hay stock disponible para llevar a cabo la implementación',
        answer({
          codigoRespuesta: 'KO',
          cantidadStock: '',
          stockSecundario: '',
          respuestaFrostelStock: null,
        }),
      ],
      [
        'Se ha detectado un código de material erróneo en su petición. Por favor, contacte con su administrador',
        answer({
          codigoRespuesta: 'OK',
          respuestaFrostelStock: { stockRequestSet: { stockRequest: { Estado: '-1' } } },
        }),
      ],
      [connectionFailure, answer({})],
      [connectionFailure, () => org.answer('Velmo_obj_material__c', failures['cut off'])],
    ])('shows the message "%s"', async (told, steer) => {
      await prepare({ [terrace]: 3, [bar]: 1 });
      await steer();
      await Promise.all([service.consultaStock(), service.consultaStock()]);
      expect(org.shownMessages).toEqual([`Consulta de stock: ${told}`]);
      expect(await made()).toEqual([]);
    });
  });
});
