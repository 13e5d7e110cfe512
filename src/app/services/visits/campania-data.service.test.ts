import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { UserDataService } from '../data/user-data.service';
import { CampaniaDataService } from './campania-data.service';

describe('Campaigns of a visit', () => {
  const org = useOrg();
  const visit = { Id: '00U', Velmo_fld_cuenta__c: '001' };
  let campaigns: CampaniaDataService;
  const names = async () =>
    (await campaigns.getCamapaniasHijas(visit)).map(
      ({ CampaniaPadre__r }) => CampaniaPadre__r.Name,
    );

  beforeEach(async () => {
    TestBed.inject(UserDataService).userId = "o'005";
    campaigns = TestBed.inject(CampaniaDataService);
    const child = {
      OwnerId: "o'005",
      Velmo_fld_pdv__c: '001',
      Velmo_fld_idVisitaSalesforce__c: '00U',
    };
    await org.client.steer({
      records: {
        Velmo_obj_Campanias__c: [
          { Id: 'a1', Name: 'Terrazas', Velmo_fld_Activo__c: true },
          { Id: 'a2', Name: 'Otoño', Velmo_fld_Activo__c: false },
          { Id: 'a3', CampaniaPadre__c: 'a1', ...child },
          { Id: 'a4', CampaniaPadre__c: 'a2', ...child },
          { Id: 'a5', CampaniaPadre__c: 'a1', ...child, Velmo_fld_pdv__c: '002' },
          { Id: 'a6', CampaniaPadre__c: 'a1', ...child, OwnerId: '005' },
        ],
      },
    });
  });

  it('are listed while they are active and not deleted', async () => {
    expect(await names()).toEqual(['Terrazas']);
    const [campaign] = await campaigns.getCamapaniasHijas(visit);
    expect(await campaigns.deleteCamp(campaign)).toBe(true);
    expect(await names()).toEqual([]);
  });

  it.each(Object.entries(failures))(
    'can be neither read nor deleted if the request fails: %s',
    async (_, failure) => {
      const [campaign] = await campaigns.getCamapaniasHijas(visit);
      await org.answer('Campanias', failure);
      await expect(campaigns.getCamapaniasHijas(visit)).rejects.toThrow();
      await expect(campaigns.getCampanias(visit)).rejects.toThrow();
      expect(await campaigns.deleteCamp(campaign)).toBe(false);
      expect(org.shownMessages).toHaveLength(1);
    },
  );
});
