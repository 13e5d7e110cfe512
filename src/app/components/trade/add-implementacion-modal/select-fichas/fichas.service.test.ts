/*
 * Checks which promotional sheets FichasService offers for a point of sale. A base sheet and a
 * base quota that pass all filters are combined with a few changed fields, put into the in-memory
 * data services and read back through the service. The clock, the user and the segmentation are
 * set before each test, because the result depends on them as well.
 */
import { TestBed } from '@angular/core/testing';
import { Account } from '../../../../models/account';
import { DetalleCupoDataService } from '../../../../services/data/detalle-cupo-data.service';
import { PromocionesDataService } from '../../../../services/data/promociones-data.service';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { FichasService } from './fichas.service';

/**
 * The first and the last day are both the day of the fake clock, so the sheet passes only if both
 * ends of the period are inclusive. Its medals contain the P of the segmentation below.
 */
const sheet = {
  Id: 'terrace',
  Name: 'Terraza',
  Velmo_fld_desde__c: '2027-01-05',
  Velmo_fld_hasta__c: '2027-01-05',
  Velmo_fld_medalla__c: 'O;P',
};
/**
 * User, sheet and team must match for the service to find this quota. The remaining 1 is the
 * smallest whole number that passes the filter "> 0".
 */
const quota = {
  Velmo_fld_usuario__c: 'ana',
  Velmo_fld_fichaPromocional__c: 'terrace',
  Velmo_fld_DT__c: 'Centro',
  Velmo_fld_estado__c: 'Activo',
  Velmo_fld_cupoDisponible__c: 1,
};

describe('Promotional sheets for a point of sale', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2027-01-05T18:00') });
    TestBed.inject(UserDataService).set([{ Id: 'ana', DT__c: 'Centro' }]);
    TestBed.inject(UserDataService).userId = 'ana';
    TestBed.inject(SegmentacionDataService).setSegmentaciones([
      { KX_fld_pdv__c: 'sol', KX_fld_opb__c: 'P', KX_fld_frente__c: 'KM' },
    ]);
  });
  // Without this, the fake clock would stay in place after the test.
  afterEach(() => vi.useRealTimers());

  // Fields in the arguments override those of the base records. An empty `profiles` acts like a
  // picklist that has not been downloaded.
  function loadSheets(sheetFields = {}, quotaFields = {}, account = 'sol', profiles = ['P1']) {
    TestBed.inject(PromocionesDataService).setPromociones([{ ...sheet, ...sheetFields }]);
    TestBed.inject(DetalleCupoDataService).setDetallesCupo([{ ...quota, ...quotaFields }]);
    const picklistValues = profiles.map((value) => ({ value, label: value, validFor: null }));
    TestBed.inject(PicklistsService).setFields('Velmo_obj_fichaPromocional__c', [
      { name: 'Velmo_fld_perfilHostelero__c', picklistValues },
    ]);
    return TestBed.inject(FichasService).cargarSelectFichasPromocionales(
      new Account({ Id: account }),
    );
  }

  it('include one that is valid only today, with its remaining quota', () => {
    expect(loadSheets()).toMatchObject([
      {
        seleccionado: false,
        implementacion: {
          VELMO_fld_cuenta__c: 'sol',
          VELMO_fld_fichaPromocional__c: 'terrace',
          VELMO_fld_cupoDisponible__c: 1,
          Nombre_ficha_promocional: 'Terraza',
        },
      },
    ]);
  });

  // Each case spoils one condition and leaves the others valid, so that an empty list can only
  // come from that condition. The unknown quota is dropped because `Number(null)` is 0. The first
  // four cases pass no quota fields, so the default `{}` applies.
  it.each([
    ['begins tomorrow', { Velmo_fld_desde__c: '2027-01-06', Velmo_fld_hasta__c: '2027-02-01' }],
    ['ended yesterday', { Velmo_fld_desde__c: '2027-01-01', Velmo_fld_hasta__c: '2027-01-04' }],
    ['has no last day', { Velmo_fld_hasta__c: null }],
    ['is for another medal', { Velmo_fld_medalla__c: 'B' }],
    ['has no quota left', {}, { Velmo_fld_cupoDisponible__c: 0 }],
    ['has an unknown quota', {}, { Velmo_fld_cupoDisponible__c: null }],
    ['has a closed quota', {}, { Velmo_fld_estado__c: 'Cerrado' }],
    ['is for another team', {}, { Velmo_fld_DT__c: 'Sur' }],
  ])("don't include one that %s", (_, sheetFields, quotaFields?: object) => {
    expect(loadSheets(sheetFields, quotaFields)).toEqual([]);
  });

  // Medal B is refused for "sol" above, but accepted here because "unknown" has no segmentation.
  // The second call uses a sheet that suits "sol", so only the empty picklist can empty the list.
  it('are unavailable until the picklist of profiles is downloaded. After that, a point of sale without a segmentation gets all of them', () => {
    expect(loadSheets({ Velmo_fld_medalla__c: 'B' }, {}, 'unknown')).toHaveLength(1);
    expect(loadSheets({}, {}, 'sol', [])).toEqual([]);
  });
});
