import { TestBed } from '@angular/core/testing';
import { DetalleCupoDataService } from './detalle-cupo-data.service';

const quota = {
  Velmo_fld_usuario__c: 'ana',
  Velmo_fld_fichaPromocional__c: 'terrace',
  Velmo_fld_DT__c: 'Centro',
  Velmo_fld_estado__c: 'Activo',
};

it('Store of the quotas for promotional sheets: returns the active quota of a user, or an empty one if there is none', () => {
  const store = TestBed.inject(DetalleCupoDataService);
  store.setDetallesCupo([
    { ...quota, Velmo_fld_usuario__c: 'luis', Velmo_fld_cupoDisponible__c: 1 },
    { ...quota, Velmo_fld_DT__c: 'Sur', Velmo_fld_cupoDisponible__c: 2 },
    { ...quota, Velmo_fld_estado__c: 'activo', Velmo_fld_cupoDisponible__c: 3 },
    { ...quota, Velmo_fld_cupoDisponible__c: 4 },
    { ...quota, Velmo_fld_cupoDisponible__c: 5 },
  ]);
  const available = (sheet: string) =>
    store.getDetalleCupoByUserAndFicha('ana', sheet, 'Centro').Velmo_fld_cupoDisponible__c;
  expect([available('terrace'), available('bar')]).toEqual([4, '']);
  expect(store.getDetallesCupo()).toHaveLength(5);
});
