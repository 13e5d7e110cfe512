import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import * as downloads from '../src/app/constants/downloads';
import { OrgClient } from './client';
import { demoUsers } from './data/organisation';
import { OrgServer } from './server';

interface Page {
  totalSize: number;
  done: boolean;
  nextRecordsUrl?: string;
  records: Record<string, unknown>[];
}

let server: OrgServer;
let org: OrgClient;

beforeAll(async () => {
  server = await OrgServer.start();
});
afterAll(() => server.stop());

/** Two users, three accounts and what hangs from them. */
beforeEach(async () => {
  org = new OrgClient(server);
  await org.steer({
    data: 'empty',
    records: {
      User: [
        {
          Id: '005A',
          Username: 'ana@korvane.example',
          password: 'clave&1 ñ',
          Name: 'Ana Ruiz',
          Profile: { Name: 'GCA' },
        },
        { Id: '005B', Username: 'luis@korvane.example', Name: 'Luis Soto', ManagerId: '005A' },
      ],
      Account: [
        {
          Id: '001S',
          Name: 'Bar Sol',
          OwnerId: '005A',
          RecordType: { DeveloperName: 'KX_rt_pdv' },
          BillingAddress: { city: 'Reus', postalCode: '43201' },
          VELMO_fld_subdistribuidor__c: 'S',
          KX_fld_desarrollo__c: true,
        },
        { Id: '001L', Name: "Casa L'Olm", OwnerId: '005B' },
        { Id: '001D', Name: 'Distribuciones Ebro', OwnerId: '005B' },
      ],
      KX_obj_segmentacion__c: [
        { KX_fld_pdv__c: '001S', KX_fld_frente__c: 'KM' },
        { KX_fld_pdv__c: '001L' },
      ],
    },
  });
  await org.signIn('ana@korvane.example', 'clave&1 ñ');
});

const query = async (soql: string) => (await org.query(soql)).body as Page;
const names = async (condition: string) =>
  (await query(`SELECT Name FROM Account ${condition}`)).records.map((record) => record['Name']);

describe('sign-in', () => {
  it('gives a token to the right pair and says whose it is', async () => {
    const { status, body } = await org.signIn('ana@korvane.example', 'clave&1 ñ');
    expect(status).toBe(200);
    expect(String(body['id']).split('/').at(-1)).toBe('005A');
  });

  it('refuses a wrong password with an object, and everything else without a token', async () => {
    expect(await org.signIn('ana@korvane.example', 'clave')).toEqual({
      status: 400,
      body: { error: 'invalid_grant', error_description: 'authentication failure' },
    });
    expect(await org.query('SELECT Id FROM Account')).toEqual({
      status: 401,
      body: [{ message: 'Session expired or invalid', errorCode: 'INVALID_SESSION_ID' }],
    });
  });
});

describe('queries', () => {
  it('answers with the names that the org itself uses, and null for what is empty', async () => {
    const { records } = await query(
      `select id, Velmo_fld_subdistribuidor__c, KX_fld_nif__c, billingPostalCode, Owner.name,
       RecordType.DeveloperName FROM account LIMIT 1`.replace(/\s+/g, ' '),
    );
    expect(records).toEqual([
      {
        attributes: { type: 'Account', url: '/services/data/v53.0/sobjects/Account/001S' },
        Id: '001S',
        VELMO_fld_subdistribuidor__c: 'S',
        KX_fld_nif__c: null,
        BillingPostalCode: '43201',
        Owner: expect.objectContaining({ Name: 'Ana Ruiz' }),
        RecordType: expect.objectContaining({ DeveloperName: 'KX_rt_pdv' }),
      },
    ]);
  });

  it.each([
    ["WHERE Name = 'Casa L\\'Olm'", ["Casa L'Olm"]],
    ["WHERE BillingPostalCode = '43201'", ['Bar Sol']],
    ['WHERE KX_fld_desarrollo__c =false', ["Casa L'Olm", 'Distribuciones Ebro']],
    ['WHERE RecordTypeId != null', ['Bar Sol']],
    ["WHERE Owner.Manager.Name = 'Ana Ruiz'", ["Casa L'Olm", 'Distribuciones Ebro']],
    [
      "WHERE Id IN (Select KX_fld_pdv__c from KX_obj_segmentacion__c where KX_fld_frente__c NOT IN ('KM','CB'))",
      ["Casa L'Olm"],
    ],
    // "And" binds closer than "or", and brackets change that.
    ["WHERE Id = '001S' OR Id = '001L' AND OwnerId = '005A'", ['Bar Sol']],
    ["WHERE (Id = '001S' OR Id = '001L') AND OwnerId = '005B'", ["Casa L'Olm"]],
    ['ORDER BY Name DESC LIMIT 2', ['Distribuciones Ebro', "Casa L'Olm"]],
  ])('%s', async (condition, expected) => {
    expect(await names(condition)).toEqual(expected);
  });

  it('counts and groups', async () => {
    expect((await query('SELECT count(Id) FROM Account')).records).toEqual([
      { attributes: { type: 'AggregateResult' }, expr0: 3 },
    ]);
    const { records } = await query(
      'SELECT Owner.Name, OwnerId FROM Account GROUP BY Owner.Name, OwnerId',
    );
    expect(records.map(({ Name, OwnerId }) => [Name, OwnerId])).toEqual([
      ['Ana Ruiz', '005A'],
      ['Luis Soto', '005B'],
    ]);
  });

  it('hands out pages in any order, as they were when the query came', async () => {
    await org.steer({ pageSize: { Account: 1 } });
    const first = await query('SELECT Id FROM Account LIMIT 3');
    expect(first).toMatchObject({ totalSize: 3, done: false });
    const [locator, size] = first.nextRecordsUrl!.split('-');
    expect(size).toBe('1');

    await org.send('DELETE', '/services/data/v53.0/sobjects/Account/001L');
    const third = (await org.send('GET', `${locator}-2`)).body as Page;
    const second = (await org.send('GET', `${locator}-1`)).body as Page;
    expect([second, third].map(({ done, records }) => [done, records[0]['Id']])).toEqual([
      [false, '001L'],
      [true, '001D'],
    ]);
  });

  it.each([
    ['SELECT Id FRM Account', 'MALFORMED_QUERY', 'position 14'],
    ['SELECT Id FROM Product2 WHERE Id IN ()', 'MALFORMED_QUERY', 'position 36'],
    ["SELECT Id FROM Account WHERE Name = 'Sol", 'MALFORMED_QUERY', 'position 36'],
    ['SELECT Id FROM Account WHERE (Id = null', 'MALFORMED_QUERY', 'end of query'],
    ['SELECT Nombre FROM Account', 'INVALID_FIELD', "'Nombre'"],
    ['SELECT Dueño__r.Name FROM Account', 'MALFORMED_QUERY', 'position 10'],
    ['SELECT Jefe__r.Name FROM Account', 'INVALID_FIELD', "'Jefe__r'"],
    ['SELECT Id FROM Cuenta', 'INVALID_TYPE', "'Cuenta'"],
  ])('refuses %s', async (soql, errorCode, told) => {
    expect(await org.query(soql)).toEqual({
      status: 400,
      body: [{ errorCode, message: expect.stringContaining(told) }],
    });
  });

  it('runs through verTodo without pages', async () => {
    await org.steer({ pageSize: { Account: 1 } });
    const verTodo = (soql: string) =>
      org.send('POST', '/services/apexrest/verTodo', { body: [soql] });
    expect((await verTodo('SELECT Id FROM Account')).body).toMatchObject({
      codigoRespuesta: '200',
      listaRegistros: [{ Id: '001S' }, { Id: '001L' }, { Id: '001D' }],
    });
    expect((await verTodo("SELECT Id FROM Account WHERE Id = 'x'")).body).toEqual({
      codigoRespuesta: '204',
      mensajeRespuesta: 'No se han encontrado registros',
      listaRegistros: [],
    });
    expect((await verTodo('Id FROM')).body).toMatchObject({ codigoRespuesta: '404' });
  });
});

describe('writes', () => {
  const objects = '/services/data/v53.0/sobjects';

  it('creates, changes and deletes what the next query sees', async () => {
    const created = await org.send('POST', `${objects}/Contact`, {
      body: { attributes: { type: 'Contact' }, AccountId: '001S', LastName: 'Peña', Email: '' },
    });
    expect(created).toEqual({
      status: 201,
      body: { id: expect.stringMatching(/^003\w{15}$/), success: true, errors: [] },
    });
    const { id } = created.body as { id: string };
    const path = `${objects}/Contact/${id}`;
    expect(await org.send('PATCH', path, { body: { email: 'a@b.example' } })).toEqual({
      status: 204,
      body: '',
    });
    const soql = `SELECT LastName, Email, Receptor_de_email__c, OwnerId FROM Contact WHERE Id = '${id}'`;
    expect((await query(soql)).records[0]).toMatchObject({
      LastName: 'Peña',
      Email: 'a@b.example',
      Receptor_de_email__c: false,
      OwnerId: '005A',
    });
    expect((await org.send('DELETE', path)).status).toBe(204);
    expect((await query(soql)).totalSize).toBe(0);
  });

  it.each([
    ['Contact', { Id: '003X' }, 400, 'INVALID_FIELD'],
    ['Contact', { __local__: true }, 400, 'INVALID_FIELD'],
    ['Contact', { fechaCreacion: '2026-01-01T00:00:00' }, 400, 'INVALID_FIELD'],
    ['Contact', { AccountId: 'local_123456789012' }, 400, 'MALFORMED_ID'],
    ['Contact', { Receptor_de_email__c: 'quizás' }, 400, 'JSON_PARSER_ERROR'],
    ['Contact', { attributes: { type: 'Account' } }, 400, 'INVALID_TYPE'],
    ['Account', { BillingAddress: null }, 400, 'INVALID_FIELD_FOR_INSERT_UPDATE'],
    ['Account', { KX_fld_dirCalle__c: 'Mayor' }, 400, 'INVALID_FIELD_FOR_INSERT_UPDATE'],
    ['KX_obj_volPotencial__c', { RecordTypeId: '012A' }, 400, 'INVALID_CROSS_REFERENCE_KEY'],
    ['Cuenta', {}, 404, 'NOT_FOUND'],
  ])('refuses a %s with %j', async (object, body, status, errorCode) => {
    await org.steer({ records: { RecordType: [{ Id: '012A', SobjectType: 'Account' }] } });
    const answer = await org.send('POST', `${objects}/${object}`, { body });
    expect(answer).toMatchObject({ status, body: [{ errorCode }] });
  });

  it('takes a collection as a whole, or no record of it', async () => {
    const create = (...records: object[]) =>
      org.send('POST', '/services/data/v53.0/composite/sobjects', {
        body: {
          allOrNone: true,
          records: records.map((record) => ({ attributes: { type: 'Contact' }, ...record })),
        },
      });
    const refused = await create({ LastName: 'Peña' }, { Apellido: 'Soto' });
    expect(refused).toMatchObject({
      status: 200,
      body: [
        { success: false, errors: [{ statusCode: 'ALL_OR_NONE_OPERATION_ROLLED_BACK' }] },
        { success: false, errors: [{ statusCode: 'INVALID_FIELD' }] },
      ],
    });
    expect(await org.records('Contact')).toEqual([]);

    const { body } = await create({ LastName: 'Peña' }, { LastName: 'Soto' });
    expect((await org.records('Contact')).map(({ Id }) => Id)).toEqual(
      (body as { id: string }[]).map(({ id }) => id),
    );
  });

  it('knows no record by a local id', async () => {
    const path = `${objects}/Account/local_123456789012`;
    for (const method of ['PATCH', 'DELETE'])
      expect((await org.send(method, path, { body: {} })).status).toBe(404);
  });

  it('keeps the day of a visit in step with its start', async () => {
    const visit = {
      StartDateTime: '2026-03-31T22:30:00.000Z',
      EndDateTime: '2026-03-31T23:10:00.000Z',
    };
    const create = (body: object) => org.send('POST', `${objects}/Event`, { body });
    const { id } = (await create({ ...visit, ActivityDate: '' })).body as { id: string };
    expect((await org.records('Event'))[0]).toMatchObject({
      StartDateTime: '2026-03-31T22:30:00.000+0000',
      ActivityDate: '2026-04-01',
    });
    // The start's day in UTC passes as well as its day in Madrid.
    for (const [ActivityDate, status] of [
      ['2026-03-31', 201],
      ['2026-04-01T08:00:00.000Z', 201],
      ['2026-04-02', 400],
    ] as const)
      expect((await create({ ...visit, ActivityDate })).status).toBe(status);

    const move = { EndDateTime: '2026-03-31T20:00:00.000Z' };
    expect((await org.send('PATCH', `${objects}/Event/${id}`, { body: move })).status).toBe(400);
  });
});

describe('weekly routes', () => {
  const line = { idRutaPdv: '', pdv: '001S', horaInicio: '09:00', horaFin: '09:40', dia: '1' };
  const route = { idRuta: '', nombreRuta: 'Centro', descrip: '', rutasPdv: [line] };
  const save = async (body: object) =>
    (await org.send('POST', '/services/apexrest/gestionRutaPdv/005A', { body })).body;
  const get = async (service: string) =>
    (await org.send('GET', `/services/apexrest/${service}`)).body;

  it('become what is sent, line by line', async () => {
    const read = async () =>
      (await get('getRutasPdv/?idUser=005A')) as {
        listadoRutas: { idRuta: string; rutasPdv: Record<string, string>[] }[];
      };
    await save(route);
    const [{ idRuta, rutasPdv }] = (await read()).listadoRutas;
    expect(rutasPdv[0]).toMatchObject({
      Velmo_fld_pdv__c: '001S',
      Velmo_fld_dia__c: '1',
      Velmo_fld_horaInicio__c: '09:00:00.000Z',
    });
    const [{ Id }] = rutasPdv;
    const lines = [
      { ...line, dia: '2' },
      { ...line, idRutaPdv: Id, horaInicio: '08:00:00.000Z' },
    ];
    await save({ ...route, idRuta, rutasPdv: lines });
    const [changed, ...others] = (await read()).listadoRutas;
    expect(others).toEqual([]);
    expect(changed.rutasPdv).toMatchObject([
      { Velmo_fld_dia__c: '2' },
      { Id, Velmo_fld_horaInicio__c: '08:00:00.000Z' },
    ]);

    await get(`deleteRutasPdv/?IdRuta=&IdRutaPdv=${Id}`);
    expect((await read()).listadoRutas[0].rutasPdv).toHaveLength(1);
    await get(`deleteRutasPdv/?IdRuta=${idRuta}&IdRutaPdv=`);
    expect(await read()).toMatchObject({ codigoRespuesta: 'OK', listadoRutas: [] });
    expect(await org.records('Velmo_obj_rutaPdv__c')).toEqual([]);
  });

  it.each([
    { idRuta: 'a1iX' },
    { nombreRuta: '' },
    { rutasPdv: [{ ...line, idRutaPdv: 'a1jX' }] },
    { rutasPdv: [{ ...line, pdv: '001X' }] },
    { rutasPdv: [{ ...line, dia: '6' }] },
    { rutasPdv: [{ ...line, horaFin: '' }] },
  ])('refuse %j', async (change) => {
    expect(await save({ ...route, ...change })).toMatchObject({ codigoRespuesta: 'KO' });
    expect(await org.records('Velmo_obj_ruta__c')).toEqual([]);
  });

  it.each(['IdRuta=&IdRutaPdv=', 'IdRuta=a&IdRutaPdv=b', 'IdRuta=a1iX&IdRutaPdv='])(
    'delete nothing for %s',
    async (query) =>
      expect(await get(`deleteRutasPdv/?${query}`)).toMatchObject({ codigoRespuesta: 'KO' }),
  );
});

it.each([
  ['Velmo_rt_aaee', '18', false],
  ['Velmo_rt_aaee', '', true],
  ['Velmo_rt_aperturas', '18', true],
  ['Velmo_rt_aperturas', '20', false],
])(
  'leaves an alert of %s open after the answer "%s": %s',
  async (DeveloperName, answer, isOpen) => {
    const object = 'Velmo_obj_alertas__c';
    const alert = { Id: 'a20A', RecordType: { DeveloperName }, Velmo_fld_alertaActiva__c: true };
    await org.steer({ records: { [object]: [alert] } });
    const body = {
      Velmo_fld_comentariosRespuesta__c: '',
      Velmo_fld_seleccionarRespuesta__c: answer,
    };
    await org.send('PATCH', `/services/data/v53.0/sobjects/${object}/a20A`, { body });
    expect(await org.records(object)).toMatchObject([{ Velmo_fld_alertaActiva__c: isOpen }]);
  },
);

it('offers a point of sale the campaigns in force for its front', async () => {
  const campaign = (Name: string, Velmo_fld_Frente__c = '', Velmo_fld_Activo__c = true) => ({
    Name,
    RecordType: { DeveloperName: 'Campa_aPadre' },
    Velmo_fld_Frente__c,
    Velmo_fld_Activo__c,
  });
  await org.steer({
    records: {
      Velmo_obj_Campanias__c: [
        campaign('Terrazas'),
        campaign('Barril', 'KM'),
        campaign('Barrio', 'CB'),
        campaign('Feria', '', false),
        { ...campaign('Terrazas'), RecordType: { DeveloperName: 'Campa_aHijo' } },
      ],
    },
  });
  const offered = async (pdvId: string) => {
    const body = { userId: '005A', pdvId };
    const answer = await org.send('POST', '/services/apexrest/getCampanias', { body });
    return (answer.body as { campanias: Record<string, string>[] }).campanias;
  };
  expect((await offered('001S')).map(({ campaniaName }) => campaniaName)).toEqual([
    'Terrazas',
    'Barril',
  ]);
  const [{ campaniaId, ...texts }, ...others] = await offered('001L');
  expect(campaniaId).toMatch(/^a12/);
  expect(Object.values(texts).sort()).toEqual([...Array<string>(9).fill(''), 'Terrazas']);
  expect(others).toEqual([]);
});

it('knows the assortment of a point of sale, whichever way it is asked', async () => {
  await org.steer({
    records: {
      Account: [
        { Id: '001S', KX_fld_id__c: '500040', VELMO_fld_CumplimientoPorcentaje__c: 80 },
        { Id: '001D', KX_fld_id__c: '400001' },
      ],
    },
  });
  const ask = async (account: string) => {
    const { body } = await org.send('GET', `/services/apexrest/vision360${account}`);
    return JSON.parse(body as string) as object;
  };
  expect(await ask('?001S')).toMatchObject({
    respuesta: { codigoRespuesta: '200' },
    numeroPorcentaje: 80,
    numeroPorcentajeAnterior: 70,
  });
  expect(await ask('/001S')).toEqual(await ask('?001S'));
  expect(await ask('?001D')).toMatchObject({
    respuesta: { codigoRespuesta: '200' },
    numeroPorcentaje: 0,
    numeroPorcentajeAnterior: 0,
  });
  expect(await ask('?001X')).toEqual({
    respuesta: { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos para la cuenta' },
  });
});

it('takes what can be seen of the brand whole, and gives it again', async () => {
  await org.steer({
    records: {
      Account: [{ Id: '001S', KX_fld_id__c: '500040', VELMO_fld_CumplimientoPorcentaje__c: 80 }],
    },
  });
  const ask = async () => {
    const { body } = await org.send('GET', '/services/apexrest/getVisibilidad/001S');
    const { mapaVisibilidad } = body as { mapaVisibilidad: Record<string, object[]> };
    return ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'].flatMap((group) => mapaVisibilidad[group]);
  };
  const save = async (listVisibilidad: object[], cumplimiento: string) => {
    const body = { listVisibilidad, cumplimiento };
    const answer = await org.send('POST', '/services/apexrest/postVisibilidad/001S', { body });
    return (answer.body as { codigoRespuesta: string }).codigoRespuesta;
  };
  const held = await ask();
  const all = held.map((element) => ({ ...element, Velmo_fld_activado__c: true }));
  const count = `${all.length}/${all.length}`;
  for (const [list, cumplimiento] of [
    [all, `0/${all.length}`],
    [all.slice(1), `${all.length - 1}/${all.length - 1}`],
    [all.toReversed(), count],
    [all.map((element) => ({ ...element, Name: 'Otro' })), count],
  ] as const)
    expect(await save(list, cumplimiento)).toBe('404');
  expect(await ask()).toEqual(held);
  expect(await save(all, count)).toBe('200');
  expect(await ask()).toEqual(all);
});

it('settles all free units that are sent, or none of them', async () => {
  const row = { Lum_fld_distribuidor__c: '001D', Lum_fld_unidadesPropuestas__c: 5 };
  await org.steer({
    records: {
      KX_obj_relGes__c: [{ KX_fld_gestor__c: '005A', KX_fld_distribuidor__c: '001D' }],
      Lum_obj_unidadesRegaladasRappel__c: ['a53A', 'a53B'].map((Id) => ({ Id, ...row })),
    },
  });
  const open = async () => {
    const { body } = await org.send('GET', '/services/apexrest/getUnidadesRegaladas/001D');
    return (body as { unidadesRegaladas: { id: string }[] }).unidadesRegaladas.map(({ id }) => id);
  };
  const settle = async (units: Record<string, number>) => {
    const unidadesRegaladas = Object.entries(units).map(([id, unidadesRegaloModif]) => ({
      id,
      unidadesRegaloModif,
    }));
    const route = '/services/apexrest/postEnviarUnidadesRegaladas/';
    const { body } = await org.send('POST', route, { body: { unidadesRegaladas } });
    return (body as { codigoRespuesta: string }).codigoRespuesta;
  };
  for (const [id, units] of [
    ['a53B', 6],
    ['a53B', -1],
    ['a53X', 1],
  ] as const)
    expect(await settle({ a53A: 2, [id]: units })).toBe('500');
  expect(await open()).toEqual(['a53A', 'a53B']);
  expect(await settle({ a53A: 0 })).toBe('200');
  expect(await open()).toEqual(['a53B']);
  expect(await settle({ a53A: 0 })).toBe('500');
});

it.each(['500041', '500043', '500045', '500047', '500039'])(
  'gives account %s volumes that add up, the same to every screen',
  async (KX_fld_id__c) => {
    const account = { Id: '001S', KX_fld_id__c, VELMO_fld_CumplimientoPorcentaje__c: 80 };
    const distributors = [{ Id: '001D' }, { Id: '001L' }];
    const KX_obj_relPdvDis__c = distributors.map(({ Id }) => ({
      KX_fld_pdv__c: '001S',
      KX_fld_distribuidor__c: Id,
    }));
    await org.steer({ records: { Account: [account, ...distributors], KX_obj_relPdvDis__c } });
    const { body } = await org.send('GET', '/services/apexrest/vision360/001S');
    const answer = JSON.parse(body as string) as Record<string, number> &
      Record<'volumenesPorAnioYMes' | 'volumenesPorAnioYMesBH', Record<string, object>>;
    const sum = (values: unknown[]) => values.reduce<number>((all, one) => all + Number(one), 0);
    for (const [period, months] of [
      ['Anio', 'anioActual'],
      ['AnioAnterior', 'anioAnterior'],
    ]) {
      const total = Number(answer[`acumulado${period}Total`]);
      const formats = ['Barril', 'BH', 'OtrasBotellas'];
      expect(sum(formats.map((name) => answer[`acumulado${period}${name}`]))).toBeCloseTo(total);
      expect(sum(Object.values(answer.volumenesPorAnioYMes[months]))).toBeCloseTo(total);
      const [ofBH, sumOfBH] = [answer.volumenesPorAnioYMesBH, answer[`acumulado${period}BH`]];
      expect(sum(Object.values(ofBH[months]))).toBeCloseTo(Number(sumOfBH));
    }
    const home = await org.send('POST', '/services/apexrest/home', { body: ['001S'] });
    expect(home.body).toMatchObject({
      '001S': {
        acumuladoAcVentaAnioActual: answer['acumuladoAnioTotal'],
        diferenciaAcVentaActualYAnterior: Number(answer['diferenciaAcumuladoAnio']),
      },
    });
    const route = `/services/apexrest/getPylDataTable?idPdv=${KX_fld_id__c}`;
    const { dataRow } = (await org.send('GET', route)).body as {
      dataRow: Record<string, string>[];
    };
    const volumes = dataRow.filter(({ Concepto }) => Concepto === 'Volumen');
    for (const [field, period] of [
      ['mesCerrado', 'Mes'],
      ['ytd', 'Anio'],
    ])
      expect(100 * sum(volumes.map((row) => row[field]))).toBeCloseTo(
        Number(answer[`acumulado${period}Total`]),
      );
  },
);

describe('describe', () => {
  it('gives dependent picklists their bitmaps, past the eighth position too', async () => {
    const { body } = await org.send('GET', '/services/data/v53.0/sobjects/Case/describe');
    const { fields } = body as { fields: { name: string; picklistValues: object[] }[] };
    const entries = (name: string) => fields.find((field) => field.name === name)!.picklistValues;
    expect(entries('Velmo_fld_grupo__c')[1]).toEqual({
      active: true,
      defaultValue: false,
      label: 'Redes y tableta',
      validFor: null,
      value: '2',
    });
    expect(entries('Velmo_fld_subgrupo__c')).toContainEqual(
      expect.objectContaining({ value: '21', validFor: 'QAAA' }),
    );
    expect(entries('Velmo_fld_subgrupo__c')).toContainEqual(
      expect.objectContaining({ value: '91', validFor: 'AIAA' }),
    );
  });
});

describe('steering', () => {
  it('replaces answers, holds them back and cuts connections', async () => {
    await org.steer({
      answers: [
        { match: 'FROM Contact', status: 400, body: [{ errorCode: 'INVALID_FIELD' }], times: 1 },
        { match: 'GET /services/data/v53.0/query/?q=SELECT Id FROM Account', delay: 80 },
        { match: 'DELETE', drop: true },
      ],
    });
    const contacts = () => org.query('SELECT Id FROM Contact');
    expect([(await contacts()).status, (await contacts()).status]).toEqual([400, 200]);

    const start = performance.now();
    expect((await query('SELECT Id FROM Account')).totalSize).toBe(3);
    expect(performance.now() - start).toBeGreaterThan(75);

    const path = '/services/data/v53.0/sobjects/Account/001S';
    await expect(org.send('DELETE', path)).rejects.toThrow();
    expect((await query('SELECT Id FROM Account')).totalSize).toBe(3);

    await org.steer({ answers: [{ match: 'DELETE', lose: true }] });
    await expect(org.send('DELETE', path)).rejects.toThrow();
    expect((await query('SELECT Id FROM Account')).totalSize).toBe(2);
  });

  it('keeps a log, decoded', async () => {
    await org.steer({ data: 'empty' });
    await org.query("SELECT Id FROM Account WHERE Name = 'A+B ñ'");
    expect(await org.requests()).toEqual([
      expect.objectContaining({
        method: 'GET',
        url: "/services/data/v53.0/query/?q=SELECT Id FROM Account WHERE Name = 'A+B ñ'",
        status: 401,
      }),
    ]);
  });

  it('revokes tokens, replaces picklists and hides passwords', async () => {
    await org.steer({
      revokeTokens: true,
      picklists: { Case: { Velmo_fld_grupo__c: [{ value: '1', label: 'Redes' }] } },
    });
    expect((await org.query('SELECT Id FROM User')).status).toBe(401);
    expect(JSON.stringify(await org.records('User'))).not.toContain('clave');
    await org.signIn('ana@korvane.example', 'clave&1 ñ');
    const { body } = await org.send('GET', '/services/data/v53.0/sobjects/Case/describe');
    expect(JSON.stringify(body)).toContain('"label":"Redes","validFor":null,"value":"1"');
  });
});

it('opens a link to those who give name and password', async () => {
  const open = async (user?: string) =>
    (
      await fetch(`${server.origin}/links/workflow?pdv=500001`, {
        headers: user ? { Authorization: `Basic ${Buffer.from(user).toString('base64')}` } : {},
      })
    ).status;
  expect(await open('ana@korvane.example:clave&1 ñ')).toBe(200);
  expect(await open('ana@korvane.example:clave')).toBe(401);
  expect(await open()).toBe(401);
});

describe('demonstration data', () => {
  it.each(demoUsers)('has something in every list for $name', async ({ username, password }) => {
    await org.steer({ data: 'demo' });
    const { body } = await org.signIn(username, password);
    const userId = String(body['id']).split('/').at(-1)!;
    for (const download of Object.values(downloads)) {
      if (typeof download === 'string') continue;
      let soql = decodeURIComponent(download.target.query);
      if (download === downloads.syncDownCase) soql += ` WHERE CreatedById = '${userId}'`;
      // The discount matrix belongs to the user who manages the distributors.
      if (soql.includes('{userId}') && username !== demoUsers[0].username) continue;
      const { totalSize } = await query(soql.replace('{userId}', userId));
      expect(totalSize, download.soupName).toBeGreaterThan(0);
    }
  });
});

describe('implementations', () => {
  const apex = async (route: string, body: object) =>
    (await org.send('POST', `/services/apexrest/${route}`, { body })).body;
  const made = () => org.records('Velmo_obj_implementacion__c');

  beforeEach(() =>
    org.steer({
      records: {
        RecordType: [{ Id: '012S', DeveloperName: 'Velmo_rt_secundario' }],
        Velmo_obj_fichaPromocional__c: [{ Id: 'a41T' }, { Id: 'a41B' }],
        Velmo_obj_detalleCupo__c: ['a41T', 'a41B'].map((Velmo_fld_fichaPromocional__c) => ({
          Velmo_fld_fichaPromocional__c,
          Velmo_fld_usuario__c: '005A',
          Velmo_fld_cupoDisponible__c: 12,
        })),
        Velmo_obj_material__c: [
          { Velmo_fld_codigoMaterialPLV__c: 'M1', Velmo_fld_fichaPromocional__c: 'a41T' },
          {
            Velmo_fld_codigoMaterialPLV__c: 'B1',
            Velmo_fld_fichaPromocional__c: 'a41T',
            RecordTypeId: '012S',
          },
        ],
        Frostel_stock: [{ codigo: 'B1', unidades: 2 }],
      },
    }),
  );

  const position = (Codigoarticulo: string, Cantidad: string) => ({ Codigoarticulo, Cantidad });
  const save = (quota: string, pos: object[], more = {}) =>
    apex('crearImplementacionGuardar', {
      materialesStockOrden: {
        idPdv: '001S',
        listaFichas: [
          { idFicha: 'a41T', cupoSolicitado: quota, materiales: [] },
          { idFicha: 'a41B', cupoSolicitado: '1', materiales: [] },
        ],
        pos,
        ...more,
      },
    }) as Promise<{ listaImplementaciones: { idImplementacion: string }[] }>;

  it('can be as many as the stock and the quota allow', async () => {
    const stock = await apex('postConsultaStock', {
      materialesStock: { pos: [position('M1', '11'), position('B1', '3'), position('X', '1')] },
    });
    expect(stock).toMatchObject({
      codigoRespuesta: 'OK',
      cantidadStock: 'Sin stock de M1, X',
      stockSecundario: 'Sin stock de B1',
      respuestaFrostelStock: {
        stockRequestSet: {
          stockRequest: {
            Estado: '-1',
            posicion: { pos: [{ Cantidadstock: 10 }, { Cantidadstock: 2 }, { Cantidadstock: 0 }] },
          },
        },
      },
    });
    for (const [answer, codigoRespuesta] of [
      [await save('11', [position('M1', '11')]), 'KO'],
      [await save('13', []), '500'],
      [await save('1', [position('X', '1')]), '500'],
      [await save('1', [], { idPdv: '001X' }), '500'],
    ] as const)
      expect(answer).toMatchObject({ codigoRespuesta, listaImplementaciones: [] });
    expect(await made()).toEqual([]);
  });

  it.each([
    [{}, '200', ''],
    [{ Velmo_fld_cupoSolicitado__c: '13' }, '500', 'Cupo agotado'],
    [{ Velmo_fld_cupoSolicitado__c: '1.5' }, '500', 'Cupo no permitido'],
    [{ Velmo_fld_fichaPromocional__c: 'a41X' }, '500', 'La ficha no existe'],
  ])('without a service order are asked for with %j', async (change, code, mensajeRespuesta) => {
    const answer = await apex('crearImplementacion', {
      Velmo_fld_cuenta__c: '001S',
      Velmo_fld_fichaPromocional__c: 'a41T',
      Velmo_fld_cupoSolicitado__c: '12',
      ...change,
    });
    expect(answer).toEqual({ codigoRespuesta: code, mensajeRespuesta });
    expect(await made()).toHaveLength(code === '200' ? 1 : 0);
  });

  it('get one service order, however often it is sent', async () => {
    const { listaImplementaciones } = await save('2', [position('M1', '2')]);
    const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion);
    const order = async (change = {}) => {
      const body = {
        PdsN2: { Distribuidor: 'D1', NombreDistribuidor: 'Norte' },
        operacion: [{ componente: [{ codMaterial: 'M1' }] }],
        Id: { Idinterf: ids[0] },
        ...change,
      };
      const route = `postAltaOrdenMaterial?idImplementacion=${ids.join('-')}`;
      return ((await apex(route, body)) as { d: Record<string, string> }).d;
    };
    for (const change of [
      { PdsN2: { Distribuidor: '', NombreDistribuidor: '' } },
      { operacion: [] },
      { Id: { Idinterf: ids[1] } },
    ])
      expect((await order(change))['Descrerror']).not.toBe('');
    for (let time = 0; time < 2; time++)
      expect(await order()).toEqual({ Descrerror: '', Idorden: 'ODS-1', Result: 'Orden creada' });
    const codes = (await made()).map((row) => row['Velmo_fld_codigoODSFrostel__c']);
    expect(codes).toEqual(['ODS-1', 'ODS-1']);
  });
});

describe('requests to the service desk', () => {
  const whole = {
    idVelmo: 'local_1',
    file: [{ file: 'SG9sYQ==', tipo: '' }],
    grupo: '4',
    sub1grupo: '41',
    sub2grupo: null,
    status: '1',
    subject: 'Precio',
    account: '001S',
    importe: '12,50',
  };
  const send = async (body: object) => org.send('POST', '/services/apexrest/FileToCase', { body });

  it('are made once for each key, with their files', async () => {
    const stub = { file: [], status: '6', grupo: '1', idVelmo: 'local_2' };
    for (const body of [whole, stub, { ...whole, subject: 'Otra vez' }])
      expect(await send(body)).toEqual({ status: 200, body: { responseCode: '200' } });
    const [first, ...others] = await org.records('Case');
    expect(first).toMatchObject({
      CaseNumber: '00000001',
      CreatedById: '005A',
      Subject: 'Precio',
      AccountId: '001S',
      Velmo_fld_subgrupo__c: '41',
      Velmo_fld_subgrupo_2__c: null,
      Velmo_fld_Importe__c: '12,50',
    });
    expect(others).toMatchObject([{ CaseNumber: '00000002', Status: '6', Subject: null }]);
    expect(await org.records('Attachment')).toMatchObject([
      { ParentId: first['Id'], Body: 'SG9sYQ==', ContentType: null },
    ]);
  });

  it.each<[string, object]>([
    ['an unknown key', { prioridad: '1' }],
    ['no list of files', { file: null }],
    [
      'a file with the head of its address',
      { file: [{ file: 'data:;base64,SG9sYQ==', tipo: '' }] },
    ],
    ['no key', { idVelmo: '' }],
  ])('are refused with %s', async (_, changes) => {
    const { status, body } = await send({ ...whole, ...changes });
    expect([status, body]).not.toEqual([200, { responseCode: '200' }]);
    expect(await org.records('Case')).toEqual([]);
  });
});
