import { expect, it } from 'vitest';
import { startOrg, type Page } from './testing';

const { org, server } = await startOrg();

it('Links in the records have the address under which the browser has reached the server, such as a tablet in the same network', async () => {
  await org.steer({ records: { Enlaces__c: [{ URL__c: `${server.origin}/links/eventos` }] } });
  const { body } = await org.signIn('ana@korvane.example', 'clave&1 ñ');
  const readLink = async (origin: string) => {
    const response = await fetch(
      `${origin}/services/data/v53.0/query/?q=SELECT+URL__c+FROM+Enlaces__c`,
      { headers: { Authorization: `Bearer ${body['access_token']}` } },
    );
    return ((await response.json()) as Page).records[0]['URL__c'];
  };
  for (const origin of [server.origin, `http://127.0.0.1:${server.port}`])
    expect(await readLink(origin)).toBe(`${origin}/links/eventos`);
});
