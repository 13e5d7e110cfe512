import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { Event } from '../../models/event';
import { CampaniaDataService } from './campania-data.service';

describe('the campaigns of a visit', () => {
  const org = useOrg();
  let campaigns: CampaniaDataService;
  const names = () => campaigns.listaCamps.map(({ CampaniaPadre__r }) => CampaniaPadre__r.Name);
  const read = () => campaigns.getCamapanias("o'005", '001', '00U');

  beforeEach(async () => {
    campaigns = TestBed.inject(CampaniaDataService);
    campaigns.event = new Event({ Id: '00U' });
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
        ],
      },
    });
  });

  it('are those in force, and go when the org has deleted them', async () => {
    await read();
    expect(names()).toEqual(['Terrazas']);
    expect(await campaigns.deleteCamp(campaigns.listaCamps[0])).toBe(true);
    await read();
    expect(names()).toEqual([]);
  });

  it.each(Object.entries(failures))(
    'stay on the list when the request is %s',
    async (_, failure) => {
      await read();
      await org.answer('Campanias', failure);
      await read();
      expect(names()).toEqual(['Terrazas']);
      expect(await campaigns.getCamapaniasHijas('005', '001', '00U')).toBeUndefined();
      expect(await campaigns.deleteCamp(campaigns.listaCamps[0])).toBe(false);
      expect(org.told).toHaveLength(1);

      await org.client.steer({ answers: [] });
      const reading = read();
      campaigns.event = new Event({ Id: 'another visit' });
      await reading;
      expect(names()).toEqual([]);
    },
  );
});
