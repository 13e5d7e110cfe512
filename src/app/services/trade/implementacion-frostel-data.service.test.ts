import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { Stores } from '../screen/stores';
import type { ImplementacionFrostel } from './cooling-order';
import { ImplementacionFrostelDataService } from './implementacion-frostel-data.service';

describe('Request for promotional material', () => {
  const org = useOrg();
  let service: ImplementacionFrostelDataService;
  beforeEach(() => (service = TestBed.inject(ImplementacionFrostelDataService)));

  it('uses only distributors of the point of sale that have an ID and a name', async () => {
    const relation = { KX_fld_disId__c: 'D1', KX_fld_nombreDistribuidor__c: 'Norte' };
    await org.client.steer({
      records: {
        KX_obj_relPdvDis__c: [
          { ...relation, KX_fld_pdv__c: "L'Olm" },
          { ...relation, KX_fld_pdv__c: 'luna', KX_fld_nombreDistribuidor__c: null },
        ],
      },
    });
    const distributors = await Promise.all(
      ["L'Olm", 'luna', 'sol'].map((id) => service.relPdvDist(id)),
    );
    expect(distributors.map((distributor) => distributor?.KX_fld_disId__c)).toEqual([
      'D1',
      undefined,
      undefined,
    ]);

    await org.answer('KX_obj_relPdvDis__c', failures['refused by status']);
    await expect(service.relPdvDist('luna')).rejects.toMatchObject({ status: 400 });
    expect(org.shownMessages).toEqual([]);
  });

  it('is discarded when another user signs in', () => {
    service.addImplementacionFrostel({} as ImplementacionFrostel);
    service.implementacionSubject.next({ botellas: [], pegatinas: [] });
    TestBed.inject(Stores).clearAll();
    expect(service.getListadoImplementacionesFrostel()).toEqual([]);
    expect(service.implementacionSubject.value).toBeNull();
  });
});
