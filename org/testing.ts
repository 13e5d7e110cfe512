import { afterAll, beforeEach } from 'vitest';
import { OrgClient } from './client';
import { OrgServer } from './server';

/** Response to a query: one page of the result. */
export interface Page {
  totalSize: number;
  done: boolean;
  nextRecordsUrl?: string;
  records: Record<string, unknown>[];
}

/**
 * Starts a simulated org for the tests of one file. Before each test, the org gets two users and three
 * accounts, and the first user is signed in.
 */
export async function startOrg() {
  const server = await OrgServer.start({ data: 'empty' });
  const org = new OrgClient(server);
  afterAll(() => server.stop());

  beforeEach(async () => {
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
  return { server, org, query };
}
