import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org, query } = await startOrg();

describe('Record API', () => {
  const objects = '/services/data/v53.0/sobjects';

  it('creates, changes and deletes records, and the next query returns the new values', async () => {
    const response = await org.send('POST', `${objects}/Contact`, {
      body: { attributes: { type: 'Contact' }, AccountId: '001S', LastName: 'Peña', Email: '' },
    });
    expect(response).toEqual({
      status: 201,
      body: { id: expect.stringMatching(/^003\w{15}$/), success: true, errors: [] },
    });
    const { id } = response.body as { id: string };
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

  it.each<[object: string, body: object, status: number, errorCode: string, fields?: string[]]>([
    ['Contact', { Id: '003X' }, 400, 'INVALID_FIELD'],
    ['Contact', { __local__: true }, 400, 'INVALID_FIELD'],
    ['Contact', { fechaCreacion: '2026-01-01T00:00:00' }, 400, 'INVALID_FIELD'],
    ['Contact', { AccountId: 'local_123456789012' }, 400, 'MALFORMED_ID'],
    ['Contact', { Receptor_de_email__c: 'quizás' }, 400, 'JSON_PARSER_ERROR'],
    ['Contact', { AccountId: '' }, 400, 'JSON_PARSER_ERROR'],
    ['Event', { ActivityDate: '' }, 400, 'JSON_PARSER_ERROR'],
    ['Event', { Velmo_fld_clientesPropios__c: '' }, 400, 'JSON_PARSER_ERROR'],
    ['Contact', { LastName: 'a'.repeat(256) }, 400, 'STRING_TOO_LONG', ['LastName']],
    ['Contact', { attributes: { type: 'Account' } }, 400, 'INVALID_TYPE'],
    ['KX_obj_volPotencial__c', { RecordTypeId: '012A' }, 400, 'INVALID_CROSS_REFERENCE_KEY'],
    ['Cuenta', {}, 404, 'NOT_FOUND'],
  ])('rejects a new %s with %j', async (object, body, status, errorCode, fields) => {
    await org.steer({ records: { RecordType: [{ Id: '012A', SobjectType: 'Account' }] } });
    const answer = await org.send('POST', `${objects}/${object}`, { body });
    expect(answer).toMatchObject({ status, body: [{ errorCode, ...(fields && { fields }) }] });
  });

  it.each([{ BillingAddress: null }, { KX_fld_dirCalle__c: 'Mayor' }])(
    'rejects the change %j, because the org calculates the field',
    async (body) => {
      expect(await org.send('PATCH', `${objects}/Account/001S`, { body })).toMatchObject({
        status: 400,
        body: [{ errorCode: 'INVALID_FIELD_FOR_INSERT_UPDATE' }],
      });
    },
  );

  it('rejects a contact with the name of another one, because the request does not accept duplicates', async () => {
    const body = { FirstName: 'Eva', LastName: 'Soto' };
    const otherNames = { ...body, LastName: 'Peña' };
    const send = (path: string, contact: object) =>
      org.send(path ? 'PATCH' : 'POST', `${objects}/Contact${path}`, { body: contact });
    await send('', body);
    const { id } = (await send('', otherNames)).body as { id: string };
    const refusal = { status: 400, body: [{ errorCode: 'DUPLICATES_DETECTED' }] };
    expect(await send('', body)).toMatchObject(refusal);
    expect(await send(`/${id}`, body)).toMatchObject(refusal);
    expect(await send(`/${id}`, otherNames)).toMatchObject({ status: 204 });
  });

  it('creates all records of a collection, or none if one is invalid', async () => {
    const create = (...records: object[]) =>
      org.send('POST', '/services/data/v53.0/composite/sobjects', {
        body: {
          allOrNone: true,
          records: records.map((record) => ({ attributes: { type: 'Contact' }, ...record })),
        },
      });
    const response = await create({ LastName: 'Peña' }, { Apellido: 'Soto' });
    expect(response).toMatchObject({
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

  it('responds with status 404 to changes of a record by its local ID, which only the application knows', async () => {
    const path = `${objects}/Contact/local_123456789012`;
    for (const method of ['PATCH', 'DELETE'])
      expect((await org.send(method, path, { body: {} })).status).toBe(404);
  });

  it('sets the day of a visit from its start, and rejects contradictory dates', async () => {
    const visit = {
      StartDateTime: '2026-03-31T22:30:00.000Z',
      EndDateTime: '2026-03-31T23:10:00.000Z',
    };
    const create = (body: object) => org.send('POST', `${objects}/Event`, { body });
    const { id } = (await create({ ...visit, ActivityDate: null })).body as { id: string };
    expect((await org.records('Event'))[0]).toMatchObject({
      StartDateTime: '2026-03-31T22:30:00.000+0000',
      ActivityDate: '2026-04-01',
    });
    // The day of a visit may be the day of its start in UTC or in Madrid's time zone.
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

it.each([
  ['Velmo_rt_aaee', '18', false],
  ['Velmo_rt_aaee', '', true],
  ['Velmo_rt_aperturas', '18', true],
  ['Velmo_rt_aperturas', '20', false],
])(
  'An alert of type %s is still active after the answer "%s": %s',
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
