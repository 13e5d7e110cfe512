import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../testing/org';
import { unsavedInput } from '../../../testing/pending';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { Material } from '../../models/material';
import { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../data/account-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { PromocionesDataService } from '../data/promociones-data.service';
import { ApexService } from '../org/apex.service';
import { PicklistsService } from '../org/picklists.service';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { ScreensService } from '../screen/screens.service';
import { Stores } from '../screen/stores';
import { connectionFailureMessage } from '../utils/messages';
import type { ImplementacionFrostel, ImplementationAnswer } from './cooling-order';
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
const implementationObject = 'Velmo_obj_implementacion__c';
const requestedPartObject = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';
const connectionErrorMessage = `Añadir implementación: ${connectionFailureMessage}`;
const createdMessage = 'Añadir implementación: La implementación se ha creado correctamente';
const orderedMessage = 'Añadir implementación: Orden creada ODS-216';

describe('Request for promotional material', () => {
  const org = useOrg();
  let service: ImplementationRequestService;
  let currentRequest: ImplementacionFrostelDataService;
  let account: string;
  let previousCount: number;

  beforeEach(async () => {
    await org.download();
    service = TestBed.inject(ImplementationRequestService);
    currentRequest = TestBed.inject(ImplementacionFrostelDataService);
    previousCount = (await org.client.records(implementationObject)).length;
    const contacts = TestBed.inject(ContactDataService);
    const accounts = TestBed.inject(AccountDataService);
    account = accounts
      .getAccountsByRecordType(accounts.recordTypeIdOf('KX_rt_pdv'))
      .find(({ Id }) => contacts.getContactsByAccountId(Id).length)!.Id;
  });

  /**
   * Prepares a request for promotional material. `quotas` contains the name of each promotional sheet and how
   * many units of it to request. Adds one sticker and two bottles for each unit.
   */
  async function prepare(quotas: Record<string, number>): Promise<ImplementacionFrostel[]> {
    const materials = (await org.client.records('Velmo_obj_material__c')).map(
      (row) => new Material(row),
    );
    const sheets = TestBed.inject(PromocionesDataService).getPromociones();
    const items = [terrace, bar, party, night].map((name): ImplementacionFrostel => {
      const sheet = sheets.find(({ Name }) => Name === name)!;
      const materialsOfType = (type: string) =>
        materials
          .filter((material) => material.Velmo_fld_fichaPromocional__c === sheet.Id)
          .filter((material) => material.Velmo_fld_tipo__c === type);
      const [pegatinas, botellas] = [
        materialsOfType('Pegatina'),
        [...materialsOfType('Botella'), ...materialsOfType('Copa')],
      ];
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
    currentRequest.setListadoImplementacionesFrostel(items);
    return items;
  }

  const send = () => service.crearImplementacionFrostel();
  const readCreatedRows = async () =>
    (await org.client.records(implementationObject))
      .slice(previousCount)
      .map((row) => [row['Velmo_fld_cupoSolicitado__c'], row['Velmo_fld_codigoODSFrostel__c']]);
  const findSentRequests = async (route: string) =>
    (await org.client.requests()).filter(
      ({ method, url }) => method === 'POST' && url.split('?')[0].endsWith(`/${route}`),
    );

  it('downloads missing data about the point of sale before it is sent', async () => {
    await org.answer('KX_obj_segmentacion__c', { drop: true, times: 1 });
    await org.download();
    await prepare({ [party]: 2 });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([createdMessage]);
  });

  it('creates the installations and their service order for the preferred distributor, with the selected stickers and bottles', async () => {
    const distributors = ['Norte', 'Sur'].map((name) => ({
      KX_fld_pdv__c: account,
      KX_fld_disId__c: name,
      KX_fld_nombreDistribuidor__c: name,
      KX_fld_preferente__c: name === 'Sur',
    }));
    await org.client.steer({ records: { KX_obj_relPdvDis__c: distributors } });
    await prepare({ [terrace]: 3, [bar]: 1, [party]: 2 });
    const sending = send();
    expect(service.bloquear()).toBe(true);
    expect(await send()).toBe(false);
    expect(await sending).toBe(true);
    expect([service.bloquear(), service.isOrderMissing()]).toEqual([false, false]);
    expect(org.shownMessages).toEqual([createdMessage, orderedMessage]);
    expect([org.loadingTexts[0], org.loadingTexts.at(-1)]).toEqual([
      'Enviando…',
      '¡Hay stock disponible! Guardando implementación',
    ]);

    expect((await readCreatedRows()).sort()).toEqual([
      [1, 'ODS-216'],
      [2, null],
      [3, 'ODS-216'],
    ]);
    const requestedMaterials = (await org.client.records(requestedPartObject))
      .slice(-2)
      .map((row) => [row['Velmo_fld_tipoDeMaterial__c'], row['Velmo_fld_cupoAEnviar__c']]);
    expect(requestedMaterials).toEqual([
      ['Botella', 6],
      ['Pegatina', 3],
    ]);
    const rows = (await org.client.records(implementationObject)).slice(previousCount);
    expect(new Set(rows.map((row) => row['Velmo_fld_mecanicaDeObservaciones__c']))).toEqual(
      new Set(['Patio & barra = ¿2?']),
    );
    const [{ body }] = await findSentRequests('postAltaOrdenMaterial');
    const [contact] = TestBed.inject(ContactDataService).getContactsByAccountId(account);
    expect(body).toMatchObject({
      PdsN1: { DirPersContacto: contact.LastName, DirTelf1: contact.MobilePhone },
      OdsHeader: { ContOdsNombre: 'Luis Peña', ContOdsTelefono: '+34 699' },
      PdsN2: { Distribuidor: 'Sur', Comercial: expect.stringMatching(/./) },
    });

    const store = TestBed.inject(ImplementacionDataService);
    await vi.waitFor(() => expect(store.getImplementaciones()).toHaveLength(previousCount + 3));
  });

  it('appears in the list of installations as soon as it was sent, even if refreshing the list takes longer', async () => {
    const slowResponse = { match: 'VELMO_obj_implementacion__c', delay: 1000 };
    await org.client.steer({ answers: [slowResponse] });
    await prepare({ [bar]: 1, [party]: 2 });
    await send();
    const rows = TestBed.inject(ImplementationRowsService).all().slice(previousCount);
    expect(rows.map(({ ordenPendiente }) => ordenPendiente)).toEqual([false, false]);
    await org.waitForResponses();
    expect(TestBed.inject(ImplementationRowsService).all()).toHaveLength(previousCount + 2);
  });

  it('sends no service order if no promotional sheet needs one', async () => {
    await prepare({ [party]: 2 });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([createdMessage]);
    expect(await readCreatedRows()).toEqual([[2, null]]);
    expect(await findSentRequests('crearImplementacionGuardar')).toEqual([]);
  });

  it('sends no service order if there is no material to deliver, and tells the user', async () => {
    await prepare({ [bar]: 1 });
    await org.client.steer({ records: { Velmo_obj_material__c: [] } });
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([expect.stringContaining('sin orden de servicio')]);
    expect(await readCreatedRows()).toEqual([[1, null]]);
    const rows = TestBed.inject(ImplementationRowsService);
    await vi.waitFor(() => expect(rows.all()).toHaveLength(previousCount + 1));
    expect(rows.all().filter(({ ordenPendiente }) => ordenPendiente)).toEqual([]);
  });

  const rejectedBody = { codigoRespuesta: 'KO', listaMateriales: [], listaImplementaciones: [] };
  const orderResponse = (d: object) => ({ body: { d } });
  /**
   * For each case: the service that fails, its response, the message for the user, and the number of
   * installations in the org before the retry.
   */
  it.each([
    [
      'crearImplementacion ',
      { body: { codigoRespuesta: '500', mensajeRespuesta: 'Cupo agotado' } },
      'Error 500: Cupo agotado',
      1,
    ],
    ['crearImplementacion ', failures['cut off'], connectionErrorMessage, 1],
    [
      'crearImplementacionGuardar',
      { body: { ...rejectedBody, cantidadStock: 'A', stockSecundario: 'B' } },
      'Añadir implementación: A<br><br>B',
      1,
    ],
    [
      'crearImplementacionGuardar',
      { body: { ...rejectedBody, codigoRespuesta: 'OK' } },
      'Añadir implementación: Lo sentimos, ha habido un error. Vuelve a intentarlo más tarde.',
      1,
    ],
    ['crearImplementacionGuardar', failures['refused by status'], connectionErrorMessage, 1],
    [
      'postAltaOrdenMaterial',
      orderResponse({ Descrerror: 'Sin ruta' }),
      'Añadir implementación: No se ha podido crear la Orden de Servicio debido al siguiente error: Sin ruta',
      2,
    ],
    [
      'postAltaOrdenMaterial',
      orderResponse({ Descrerror: '', Idorden: '' }),
      connectionErrorMessage,
      2,
    ],
    ['postAltaOrdenMaterial', { body: '' }, connectionErrorMessage, 2],
    ['postAltaOrdenMaterial', failures['cut off'], connectionErrorMessage, 2],
  ])(
    'when sent again, continues with the step that failed: %s with the response %j',
    async (route, rule, failure, count) => {
      await prepare({ [bar]: 1, [party]: 2 });
      await org.answer(route, rule);
      expect(await send()).toBe(false);
      expect(org.shownMessages).toContain(failure);
      expect(await readCreatedRows()).toHaveLength(count);
      expect(service.isOrderMissing()).toBe(route === 'postAltaOrdenMaterial');

      await org.client.steer({ answers: [] });
      // When the user selects promotional sheets again, the page replaces the request by a copy. A retry has
      // to work with this copy, too.
      currentRequest.setListadoImplementacionesFrostel(
        structuredClone(currentRequest.getListadoImplementacionesFrostel()),
      );
      expect(await send()).toBe(true);
      expect((await readCreatedRows()).sort()).toEqual([
        [1, 'ODS-216'],
        [2, null],
      ]);
    },
  );

  it.each([
    [{ Idorden: 'ODS-9', Result: null, Descrerror: null }, 'ODS-9'],
    [{ Idorden: 77, Result: 'Orden creada', Descrerror: '' }, '77'],
  ])('has a service order after the response %j', async (response, orderNumber) => {
    await prepare({ [bar]: 1 });
    await org.answer('postAltaOrdenMaterial', orderResponse(response));
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([`Añadir implementación: Orden creada ${orderNumber}`]);
    const rows = TestBed.inject(ImplementationRowsService);
    await vi.waitFor(() => expect(rows.all()).toHaveLength(previousCount + 1));
    expect(rows.all().at(-1)!.Velmo_fld_codigoODSFrostel__c).toBe(orderNumber);
  });

  it.each([
    ['the short form of their IDs', (id: string) => id.slice(0, 15)],
    ['no IDs', () => null as never],
  ])(
    'keeps its installations, and orders them, if the response to their creation has %s',
    async (_, convertId) => {
      await prepare({ [terrace]: 1, [bar]: 1 });
      const apex = TestBed.inject(ApexService);
      const request = apex.request.bind(apex);
      apex.request = async <T>(...call: Parameters<typeof request>) => {
        const response = await request<Partial<ImplementationAnswer>>(...call);
        for (const row of response.listaImplementaciones ?? [])
          row.idImplementacion = convertId(row.idImplementacion);
        return response as T;
      };
      expect(await send()).toBe(true);
      expect(org.shownMessages).toEqual([orderedMessage]);
      expect(await readCreatedRows()).toEqual([
        [1, 'ODS-216'],
        [1, 'ODS-216'],
      ]);
    },
  );

  const routes = ['crearImplementacion ', 'crearImplementacionGuardar', 'postAltaOrdenMaterial'];

  it.each(routes)(
    'creates the installations and the service order only once if the response of %s is lost',
    async (route) => {
      await prepare({ [terrace]: 2, [bar]: 1, [party]: 2 });
      await org.answer(route, lostResponse);
      expect(await send()).toBe(true);
      expect(org.shownMessages).toEqual([createdMessage, orderedMessage]);
      expect((await readCreatedRows()).sort()).toEqual([
        [1, 'ODS-216'],
        [2, null],
        [2, 'ODS-216'],
      ]);
      const [{ body }] = await findSentRequests('postAltaOrdenMaterial');
      const [{ componente }] = (body as { operacion: { componente: object[] }[] }).operacion;
      expect(componente).toMatchObject([
        { codMaterial: '60000', cantidad: '2' },
        { codMaterial: '60002', cantidad: '4' },
        { codMaterial: '60010', cantidad: '1' },
      ]);
    },
  );

  describe('after a lost response and a broken connection', () => {
    /**
     * Sends the request for promotional material while the connection breaks. The service at `route` does its
     * work in the org, but its response is lost, and the application can't ask the org for the result either.
     */
    async function loseConnection(route: string): Promise<void> {
      const firstQuery = { match: `FROM ${implementationObject}`, delay: 1, times: 1 };
      const cutOff = { match: `FROM ${implementationObject}`, ...failures['cut off'] };
      await org.client.steer({ answers: [firstQuery, cutOff, { match: route, ...lostResponse }] });
      expect(await send()).toBe(false);
      expect(org.shownMessages).toContain(connectionErrorMessage);
      org.shownMessages.length = 0;
      expect(await send()).toBe(false);
      expect(org.shownMessages).toEqual([connectionErrorMessage]);
      await org.client.steer({ answers: [] });
      org.shownMessages.length = 0;
    }

    it.each([
      [routes[0], [createdMessage]],
      [routes[1], [orderedMessage]],
    ])(
      'does not create installations again that the service %s has already created',
      async (route, messages) => {
        await prepare({ [terrace]: 3, [party]: 2 });
        await loseConnection(route);
        expect(await send()).toBe(true);
        expect(org.shownMessages).toEqual(messages);
        expect((await readCreatedRows()).sort()).toEqual([
          [2, null],
          [3, 'ODS-216'],
        ]);
      },
    );

    /**
     * Makes the org create the same installations a second time, as if the browser or another tablet had sent
     * the request again. `seconds` says how much later than the first ones they were created.
     */
    async function repeatRequest(route: string, seconds: number): Promise<void> {
      const rows = await org.client.records(implementationObject);
      const [{ body }] = await findSentRequests(route);
      await org.client.send('POST', `/services/apexrest/${route}`, { body });
      const repeatedRows = (await org.client.records(implementationObject)).slice(rows.length);
      const createdDate = rows.at(-1)!['CreatedDate'] as string | null;
      const time = (createdDate ? Date.parse(createdDate) : Date.now()) + 1000 * seconds;
      for (const row of repeatedRows) row['CreatedDate'] = new Date(time).toISOString();
      await org.client.steer({ records: { [implementationObject]: [...rows, ...repeatedRows] } });
    }

    it('deletes duplicate installations, and replaces those whose amounts the user has changed after sending them', async () => {
      const [first] = await prepare({ [terrace]: 3, [party]: 2 });
      await loseConnection(routes[1]);
      await repeatRequest(routes[1], 0);
      expect(await readCreatedRows()).toHaveLength(3);
      first.botellas[0].CupoSeleccionado = '5';
      expect(await send()).toBe(true);
      expect((await readCreatedRows()).sort()).toEqual([
        [2, null],
        [3, 'ODS-216'],
      ]);
      const requestedMaterials = (await org.client.records(requestedPartObject)).slice(-2);
      expect(requestedMaterials.map((row) => row['Velmo_fld_cupoSolicitado__c'])).toEqual([5, 3]);
    });

    it('shows the number of the existing service order, even if a duplicate installation could not be deleted at first', async () => {
      await prepare({ [bar]: 1 });
      await loseConnection(routes[2]);
      await repeatRequest(routes[1], 0);
      await org.answer('DELETE', failures['cut off']);
      expect(await send()).toBe(false);
      await org.client.steer({ answers: [] });
      expect(await send()).toBe(true);
      expect(org.shownMessages).toEqual([connectionErrorMessage, orderedMessage]);
      expect(await readCreatedRows()).toEqual([[1, 'ODS-216']]);
    });

    it.each([
      ['an equal installation for this request', 1],
      ['a different installation for this request', 3],
    ])(
      'keeps installations that the user has requested on another tablet, and creates %s',
      async (_, quota) => {
        const [, { implementacion }] = await prepare({ [bar]: 1, [party]: 2 });
        await loseConnection(routes[1]);
        await repeatRequest(routes[0].trim(), 60);
        await repeatRequest(routes[1], 60);
        implementacion.VELMO_fld_cupoSolicitado__c = quota;
        expect(await send()).toBe(true);
        const expectedRows = [
          [1, null],
          [2, null],
          [2, null],
          [quota, 'ODS-216'],
        ];
        expect((await readCreatedRows()).sort()).toEqual(expectedRows.sort());
      },
    );
  });

  it('is not created twice if the org only completes it after the connection has broken', async () => {
    await prepare({ [party]: 2 });
    await org.answer(routes[0], { delay: 400, lose: true });
    const network = TestBed.inject(NativeHttp);
    const request = network.request.bind(network);
    // The tablet reports the lost connection at once, while the org is still processing the request.
    vi.spyOn(network, 'request').mockImplementation((options) => {
      const answer = request(options);
      if (!options.url.endsWith('/crearImplementacion')) return answer;
      answer.catch(() => undefined);
      return Promise.reject(new HttpFailure(0, 'No connection'));
    });
    expect(await send()).toBe(false);
    expect(await readCreatedRows()).toEqual([]);
    await vi.waitFor(async () => expect(await readCreatedRows()).toHaveLength(1));
    expect(await send()).toBe(true);
    expect(await readCreatedRows()).toHaveLength(1);
  });

  it('is created with the latest amounts, even if an installation with older amounts could not be deleted at first', async () => {
    const [first] = await prepare({ [terrace]: 3 });
    const bottles = (amount: string) => (first.botellas[0].CupoSeleccionado = amount);
    const implementationQuery = `FROM ${implementationObject}`;
    await org.client.steer({
      answers: [
        { match: implementationQuery, delay: 1, times: 1 },
        { match: implementationQuery, ...failures['cut off'], times: 1 },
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
    expect(await readCreatedRows()).toEqual([[3, 'ODS-216']]);
    const requestedMaterials = (await org.client.records(requestedPartObject)).slice(-2);
    expect(requestedMaterials.map((row) => row['Velmo_fld_cupoSolicitado__c'])).toEqual([6, 3]);
  });

  it('can be reopened to send its missing service order, even on another tablet', async () => {
    const openRequest = vi
      .spyOn(TestBed.inject(ScreensService), 'openImplementationRequest')
      .mockReturnValue();
    const store = TestBed.inject(ImplementacionDataService);
    const dueRows = () =>
      TestBed.inject(ImplementationRowsService)
        .all()
        .filter(({ ordenPendiente }) => ordenPendiente);
    const open = (row = dueRows()[0]) => TestBed.inject(DueOrderService).open(row);
    expect(dueRows()).toEqual([]);

    const items = await prepare({ [terrace]: 3, [bar]: 1 });
    await org.answer(routes[2], orderResponse({ Descrerror: 'Sin ruta' }));
    await send();
    await org.client.steer({ answers: [] });
    await vi.waitFor(() => expect(dueRows()).toHaveLength(2));
    await open();
    expect(currentRequest.getListadoImplementacionesFrostel()).toBe(items);

    currentRequest.setListadoImplementacionesFrostel([]);
    const [staleRow] = dueRows();
    await org.answer('Velmo_obj_material__c', failures['cut off']);
    await open();
    expect(org.shownMessages.at(-1)).toContain('abrir la solicitud');
    expect(openRequest).toHaveBeenCalledTimes(1);
    await org.client.steer({ answers: [] });
    await Promise.all([open(), open()]);
    expect(openRequest).toHaveBeenCalledTimes(2);
    expect(service.isOrderMissing()).toBe(true);
    for (const { implementacion } of currentRequest.getListadoImplementacionesFrostel())
      Object.assign(implementacion, {
        VELMO_fld_mecanicaDeObservaciones__c: 'Patio & barra = ¿2?',
        Nombre_contacto: 'Luis Peña',
        Telefono_contacto: '+34 699',
      });
    expect(await send()).toBe(true);
    const [first, second] = await findSentRequests(routes[2]);
    expect([second.url, second.body]).toEqual([first.url, first.body]);
    expect(org.shownMessages.at(-1)).toBe(orderedMessage);
    await vi.waitFor(() => expect(dueRows()).toEqual([]));

    currentRequest.setListadoImplementacionesFrostel([]);
    await open(staleRow);
    expect(org.shownMessages.at(-1)).toBe('La orden de servicio ya se ha enviado.');
    expect(openRequest).toHaveBeenCalledTimes(2);
    expect(store.getImplementaciones()).toHaveLength(previousCount + 2);
  });

  it('needs no service order any more when its material has been delivered, even if the org does not know the day', async () => {
    const findDueRows = () =>
      TestBed.inject(ImplementationRowsService)
        .all()
        .filter(({ ordenPendiente }) => ordenPendiente);
    await TestBed.inject(PicklistsService).download(implementationObject);
    await prepare({ [terrace]: 3, [bar]: 1 });
    await org.answer(routes[2], orderResponse({ Descrerror: 'Sin ruta' }));
    await send();
    await vi.waitFor(() => expect(findDueRows()).toHaveLength(2));
    const rows = await org.client.records(implementationObject);
    rows[previousCount]['Velmo_fld_estado__c'] = '3';
    rows[previousCount + 1]['Velmo_fld_estadoEntrega__c'] = 'Entregada';
    await org.client.steer({ answers: [], records: { [implementationObject]: rows } });
    const [staleRow] = findDueRows();
    currentRequest.setListadoImplementacionesFrostel([]);
    await TestBed.inject(DueOrderService).open(staleRow);
    expect(currentRequest.getListadoImplementacionesFrostel()).toEqual([]);
    expect(findDueRows()).toEqual([]);
  });

  describe('if the org stores the number of the service order with a delay', () => {
    const setOrderNumbers = async (number: string | null) => {
      const rows = await org.client.records(implementationObject);
      for (const row of rows.slice(previousCount)) row['Velmo_fld_codigoODSFrostel__c'] = number;
      await org.client.steer({ answers: [], records: { [implementationObject]: rows } });
      await TestBed.inject(ImplementacionDataService).refresh();
    };
    const createdRows = () => TestBed.inject(ImplementationRowsService).all().slice(previousCount);

    it('is not ordered a second time', async () => {
      await prepare({ [bar]: 1 });
      expect(await send()).toBe(true);
      await setOrderNumbers(null);
      const orderStates = () =>
        createdRows().map((row) => [row.ordenPendiente, row.Velmo_fld_codigoODSFrostel__c]);
      expect(orderStates()).toEqual([[false, 'ODS-216']]);
      currentRequest.setListadoImplementacionesFrostel([]);
      await TestBed.inject(DueOrderService).open(createdRows()[0]);
      expect(org.shownMessages.at(-1)).toBe('La orden de servicio ya se ha enviado.');
      expect(currentRequest.getListadoImplementacionesFrostel()).toEqual([]);
      await setOrderNumbers('ODS-300');
      expect(orderStates()).toEqual([[false, 'ODS-300']]);
    });

    it('keeps the ordered installations when the promotional sheets that failed are sent again', async () => {
      await prepare({ [bar]: 1, [party]: 2 });
      await org.client.steer({
        answers: [
          { match: `FROM ${implementationObject}`, delay: 1, times: 1 },
          { match: `FROM ${implementationObject}`, ...failures['cut off'] },
          { match: routes[0], ...failures['cut off'] },
        ],
      });
      expect(await send()).toBe(false);
      expect(org.shownMessages).toEqual([connectionErrorMessage, orderedMessage]);
      await setOrderNumbers(null);
      expect(await send()).toBe(true);
      expect((await readCreatedRows()).sort()).toEqual([
        [1, null],
        [2, null],
      ]);
    });
  });

  it('when sent again after its service order has failed, skips installations that were ordered from another tablet since', async () => {
    await prepare({ [terrace]: 3, [bar]: 1 });
    await org.answer(routes[2], orderResponse({ Descrerror: 'Sin ruta' }));
    await send();
    const rows = await org.client.records(implementationObject);
    rows[previousCount]['Velmo_fld_codigoODSFrostel__c'] = 'ODS-300';
    await org.client.steer({ answers: [], records: { [implementationObject]: rows } });
    org.shownMessages.length = 0;
    expect(await send()).toBe(true);
    expect(org.shownMessages).toEqual([
      'Añadir implementación: Orden creada ODS-300',
      'Añadir implementación: Orden creada ODS-301',
    ]);
    expect(await readCreatedRows()).toEqual([
      [3, 'ODS-300'],
      [1, 'ODS-301'],
    ]);
    const { body } = (await findSentRequests(routes[2])).at(-1)!;
    const [{ componente }] = (body as { operacion: { componente: object[] }[] }).operacion;
    expect(componente).toMatchObject([{ codMaterial: '60010', cantidad: '1' }]);
  });

  it('sends one service order for installations that still need one and for a promotional sheet that was added later', async () => {
    const [, , , added] = await prepare({ [bar]: 1 });
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    added.seleccionado = true;
    added.implementacion.VELMO_fld_cupoSolicitado__c = 2;
    await org.client.steer({ answers: [] });
    expect(await send()).toBe(true);
    expect(await readCreatedRows()).toEqual([
      [1, 'ODS-216'],
      [2, 'ODS-216'],
    ]);
  });

  it('does not delete installations that the user has requested on another tablet between two attempts, even if they are equal', async () => {
    const [, , { implementacion }] = await prepare({ [bar]: 1, [party]: 2 });
    const createElsewhere = (quota: string) =>
      org.client.send('POST', '/services/apexrest/crearImplementacion', {
        body: {
          Velmo_fld_cuenta__c: account,
          Velmo_fld_fichaPromocional__c: implementacion.VELMO_fld_fichaPromocional__c,
          Velmo_fld_cupoSolicitado__c: quota,
        },
      });
    await org.answer('postAltaOrdenMaterial', orderResponse({ Descrerror: 'Sin ruta' }));
    await send();
    await createElsewhere('2');
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    await org.client.steer({ answers: [] });
    expect(await send()).toBe(true);
    expect((await readCreatedRows()).sort()).toEqual([
      [1, 'ODS-216'],
      [2, null],
      [2, null],
    ]);

    await prepare({ [party]: 2 });
    await org.client.steer({
      answers: [
        { match: `FROM ${implementationObject}`, delay: 1, times: 1 },
        { match: `FROM ${implementationObject}`, ...failures['cut off'] },
        { match: routes[0], ...failures['cut off'] },
      ],
    });
    expect(await send()).toBe(false);
    await org.client.steer({ answers: [] });
    await createElsewhere('3');
    expect(await send()).toBe(true);
    expect((await readCreatedRows()).slice(3).sort()).toEqual([
      [2, null],
      [3, null],
    ]);
  });

  it.each([
    ['the request was discarded', () => currentRequest.setListadoImplementacionesFrostel([])],
    ['another user has signed in', () => TestBed.inject(Stores).clearAll()],
  ])('reminds the user of its missing service order, but not after %s', async (_, endRequest) => {
    await prepare({ [bar]: 1 });
    await org.answer('postAltaOrdenMaterial', failures['cut off']);
    await send();
    expect(service.isOrderMissing()).toBe(true);
    org.shownMessages.length = 0;
    expect(await service.askToGiveUp()).toBe(true);
    expect(await service.askToReplace()).toBe(true);
    const question = expect.stringMatching(
      /La orden de servicio de .* todavía no se ha enviado.*Las observaciones y el contacto no se guardan/,
    );
    expect(org.shownMessages).toEqual([question, question]);
    endRequest();
    expect(service.isOrderMissing()).toBe(false);
    await service.askToGiveUp();
    await service.askToReplace();
    expect(org.shownMessages).toHaveLength(2);
  });

  it('is listed as pending under the name of its point of sale until the org has the installations and the service order', async () => {
    const pendingRecords = () =>
      unsavedInput().map(({ object, name, operation }) => [object, name, operation]);
    const { Name } = TestBed.inject(AccountDataService).getAccountById(account)!;
    expect(pendingRecords()).toEqual([]);
    await prepare({ [bar]: 1, [party]: 2 });
    expect(pendingRecords()).toEqual([['Solicitud de material', Name, 'Crear']]);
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
    expect(pendingRecords()).toEqual([
      ['Solicitud de material', Name, 'Crear'],
      ['Orden de servicio', Name, 'Crear'],
    ]);
    await org.answer(routes[2], failures['cut off']);
    await send();
    expect(pendingRecords()).toEqual([['Orden de servicio', Name, 'Crear']]);
    await org.client.steer({ answers: [] });
    await send();
    expect(pendingRecords()).toEqual([]);
  });

  it('does not report success to the page if the user has discarded the request while it was being sent', async () => {
    await prepare({ [party]: 1 });
    const sending = send();
    currentRequest.setListadoImplementacionesFrostel([]);
    expect(service.bloquear()).toBe(false);
    expect(await sending).toBe(false);
    expect(await readCreatedRows()).toHaveLength(1);
  });

  const emptyResponse = { body: { totalSize: 0, done: true, records: [] } };
  it.each([
    [
      'relPdvDis',
      emptyResponse,
      'Error implementación: Revisa los datos del PdV. Asegúrate que no esté duplicado y que tenga un distribuidor asociado.',
    ],
    ['relPdvDis', failures['cut off'], connectionErrorMessage],
    ['Velmo_obj_material__c', failures['refused by status'], connectionErrorMessage],
    [`FROM ${implementationObject}`, failures.unreadable, connectionErrorMessage],
  ])('is not sent if the query for "%s" gets the response %j', async (query, rule, message) => {
    await prepare({ [bar]: 1, [party]: 1 });
    await org.answer(query, rule);
    expect(await send()).toBe(false);
    expect(org.shownMessages).toEqual([message]);
    expect(await readCreatedRows()).toEqual([]);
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
    expect(org.shownMessages).toEqual([offline, offline, connectionErrorMessage]);
    expect(await org.client.requests()).toEqual([]);
  });

  describe('stock query', () => {
    const setStock = (units: Record<string, number>) =>
      org.client.steer({
        records: {
          Frostel_stock: Object.entries(units).map(([codigo, unidades]) => ({ codigo, unidades })),
        },
      });
    const answerStockQuery = (body: object) => () => org.answer('postConsultaStock', { body });

    it.each([
      ['Hay stock disponible para llevar a cabo la implementación', () => setStock({ 60000: 2 })],
      ['Sin stock de 60000', () => setStock({ 60000: 0, 60010: 1 })],
      [
        'Sin stock de 60000<br><br>Sin stock de 60002',
        () => setStock({ 60000: 0, 60010: 1, 60002: 5 }),
      ],
      [
        'No hay stock disponible para llevar a cabo la implementación',
        answerStockQuery({
          codigoRespuesta: 'KO',
          cantidadStock: '',
          stockSecundario: '',
          respuestaFrostelStock: null,
        }),
      ],
      [
        'Se ha detectado un código de material erróneo en su petición. Por favor, contacte con su administrador',
        answerStockQuery({
          codigoRespuesta: 'OK',
          respuestaFrostelStock: { stockRequestSet: { stockRequest: { Estado: '-1' } } },
        }),
      ],
      [connectionFailureMessage, answerStockQuery({})],
      [connectionFailureMessage, () => org.answer('Velmo_obj_material__c', failures['cut off'])],
    ])(
      'tells the user whether the material is in stock, or why this is unknown: "%s"',
      async (message, prepareOrg) => {
        await prepare({ [terrace]: 3, [bar]: 1 });
        await prepareOrg();
        await Promise.all([service.consultaStock(), service.consultaStock()]);
        expect(org.shownMessages).toEqual([`Consulta de stock: ${message}`]);
        expect(await readCreatedRows()).toEqual([]);
      },
    );
  });
});
