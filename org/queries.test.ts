import { describe, expect, it } from 'vitest';
import { startOrg, type Page } from './testing';

const { org, query } = await startOrg();

const names = async (condition: string) =>
  (await query(`SELECT Name FROM Account ${condition}`)).records.map((record) => record['Name']);

describe('Query API', () => {
  it("returns field names in the org's spelling, even if the query spells them differently, and null for empty fields", async () => {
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
    // AND takes precedence over OR, unless brackets change that.
    ["WHERE Id = '001S' OR Id = '001L' AND OwnerId = '005A'", ['Bar Sol']],
    ["WHERE (Id = '001S' OR Id = '001L') AND OwnerId = '005B'", ["Casa L'Olm"]],
    ['ORDER BY Name DESC LIMIT 2', ['Distribuciones Ebro', "Casa L'Olm"]],
  ])('finds the right accounts with the clause "%s"', async (condition, expected) => {
    expect(await names(condition)).toEqual(expected);
  });

  it('counts and groups records', async () => {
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

  it('returns the pages of a result in any order, without changes that were made after the query', async () => {
    await org.steer({ pageSize: { Account: 1 } });
    const first = await query('SELECT Id FROM Account LIMIT 3');
    expect(first).toMatchObject({ totalSize: 3, done: false });
    const [locator, size] = first.nextRecordsUrl!.split('-');
    expect(size).toBe('1');

    await org.steer({ records: { Account: [] } });
    const third = (await org.send('GET', `${locator}-2`)).body as Page;
    const second = (await org.send('GET', `${locator}-1`)).body as Page;
    expect([second, third].map(({ done, records }) => [done, records[0]['Id']])).toEqual([
      [false, '001L'],
      [true, '001D'],
    ]);
  });

  it('returns records with several long texts in small pages, some of which are shorter than the first page', async () => {
    const visits = Array.from({ length: 450 }, (_, index) => ({ Subject: `${index}` }));
    await org.steer({ records: { Event: visits } });
    const first = await query('SELECT Description, Velmo_fld_notas__c FROM Event');
    const second = (await org.send('GET', first.nextRecordsUrl!)).body as Page;
    expect([first, second].map(({ records }) => records.length)).toEqual([200, 180]);
    expect(second.nextRecordsUrl).toMatch(/-380$/);
    expect((await query('SELECT Subject, Description FROM Event')).records).toHaveLength(450);
  });

  it.each([
    ['SELECT Id FRM Account', 'MALFORMED_QUERY', 'token of type --> FROM'],
    ['SELECT Id FROM Product2 WHERE Id IN ()', 'MALFORMED_QUERY', "found: '('"],
    ["SELECT Id FROM Account WHERE Name = 'Sol", 'MALFORMED_QUERY', 'offset: 36'],
    ['SELECT Id FROM Account WHERE (Id = null', 'MALFORMED_QUERY', 'RParen'],
    ['SELECT Nombre FROM Account', 'INVALID_FIELD', "'Nombre'"],
    ['SELECT Dueño__r.Name FROM Account', 'MALFORMED_QUERY', 'offset: 10'],
    ['SELECT Jefe__r.Name FROM Account', 'INVALID_FIELD', "'Jefe__r'"],
    ['SELECT Id FROM Cuenta', 'INVALID_TYPE', "'Cuenta'"],
  ])('rejects the invalid query "%s"', async (soql, errorCode, expectedText) => {
    expect(await org.query(soql)).toEqual({
      status: 400,
      body: [{ errorCode, message: expect.stringContaining(expectedText) }],
    });
  });

  it('returns all records in one response if the service verTodo runs the query', async () => {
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
