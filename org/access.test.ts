import { expect, it } from 'vitest';
import { services } from './access';
import { apexRoutes } from './apex';
import { startOrg } from './testing';

const { org } = await startOrg();
const path = '/services/data/v53.0';

it('Users only have the rights in the lists for the administrator', async () => {
  const wall = { Id: 'a1', Asunto__c: 'Hola' };
  await org.steer({ records: { Muro__c: [wall], Velmo_obj_ruta__c: [{ Id: 'a2' }] } });
  const route = 'SELECT Id FROM Velmo_obj_ruta__c';
  const answers = [
    await org.query(route),
    await org.query(`SELECT Id FROM Velmo_obj_rutaPdv__c WHERE Id IN (${route})`),
    await org.query('SELECT Velmo_fld_ruta__r.Name FROM Velmo_obj_rutaPdv__c'),
    await org.send('GET', `${path}/sobjects/Velmo_obj_ruta__c/describe`),
    await org.send('POST', `${path}/sobjects/Muro__c`, { body: {} }),
    await org.send('PATCH', `${path}/sobjects/Muro__c/a1`, { body: {} }),
    await org.send('DELETE', `${path}/sobjects/Muro__c/a1`),
  ];
  expect(
    answers.map(({ status, body }) => [status, (body as { errorCode: string }[])[0].errorCode]),
  ).toEqual([
    [400, 'INVALID_TYPE'],
    [400, 'INVALID_TYPE'],
    [400, 'INVALID_FIELD'],
    [404, 'NOT_FOUND'],
    [403, 'INSUFFICIENT_ACCESS'],
    [403, 'INSUFFICIENT_ACCESS'],
    [403, 'INSUFFICIENT_ACCESS'],
  ]);
  const { body } = await org.send('POST', '/services/apexrest/verTodo', { body: [route] });
  expect(body).toMatchObject({ listaRegistros: [{ Id: 'a2' }] });
});

it('The list for the administrator contains exactly the services that the org has', () => {
  expect(services.toSorted()).toEqual(Object.keys(apexRoutes).toSorted());
});
