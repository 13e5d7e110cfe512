import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();

describe('Support request service', () => {
  const completeRequest = {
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

  it('creates a support request with its attached files, and ignores later requests with the same local ID', async () => {
    const minimalRequest = { file: [], status: '6', grupo: '1', idVelmo: 'local_2' };
    for (const body of [
      completeRequest,
      minimalRequest,
      { ...completeRequest, subject: 'Otra vez' },
    ])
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
    ['an unknown field', { prioridad: '1' }],
    ['no list of files', { file: null }],
    ['a file that is a data URL', { file: [{ file: 'data:;base64,SG9sYQ==', tipo: '' }] }],
    ['an empty local ID', { idVelmo: '' }],
    ['files of more than 6 MB', { file: [{ file: 'SG9sYQ=='.repeat(800_000), tipo: '' }] }],
  ])('rejects a support request with %s', async (_, changes) => {
    const { status, body } = await send({ ...completeRequest, ...changes });
    expect([status, body]).not.toEqual([200, { responseCode: '200' }]);
    expect(await org.records('Case')).toEqual([]);
  });
});
