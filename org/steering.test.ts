import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org, query } = await startOrg();

describe('Control interface of the simulated org', () => {
  it('can replace and delay responses, and close connections', async () => {
    await org.steer({
      records: { Event: [{ Id: '00UA' }] },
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

    const path = '/services/data/v53.0/sobjects/Event/00UA';
    await expect(org.send('DELETE', path)).rejects.toThrow();
    expect((await query('SELECT Id FROM Event')).totalSize).toBe(1);

    await org.steer({ answers: [{ match: 'DELETE', lose: true }] });
    await expect(org.send('DELETE', path)).rejects.toThrow();
    expect((await query('SELECT Id FROM Event')).totalSize).toBe(0);
  });

  it('can hold responses back until the test releases them', async () => {
    await org.steer({ answers: [{ match: 'FROM Contact', hold: true }] });
    const contacts = org.query('SELECT Id FROM Contact');
    await expect
      .poll(async () => (await org.requests()).at(-1))
      .toMatchObject({ url: expect.stringContaining('FROM Contact'), status: null });
    await org.release();
    expect((await contacts).status).toBe(200);
  });

  it('logs requests with readable addresses, without percent-encoding', async () => {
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

  it('can hide a field, so that the org rejects queries for it', async () => {
    await org.steer({ hidden: { Account: ['KX_fld_nif__c'] } });
    expect(await org.query('SELECT KX_fld_nif__c FROM Account')).toMatchObject({
      status: 400,
      body: [{ errorCode: 'INVALID_FIELD' }],
    });
    expect((await query('SELECT Id FROM Account')).totalSize).toBeGreaterThan(0);
  });

  it('can revoke access tokens and replace picklists, and never returns passwords', async () => {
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
