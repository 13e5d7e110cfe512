import { TestBed } from '@angular/core/testing';
import { Account } from '../../models/account';
import { PromocionesDataService } from './promociones-data.service';
import { SegmentacionDataService } from './segmentacion-data.service';

const profiles = [{ value: 'P1', label: 'Tradicional', validFor: null }];

/**
 * Promotional sheets, each with its ID and the medals, fronts, channels and profiles for which it is meant.
 */
const sheets = [
  ['all', 'O;P;B', 'KM;CC', 'CH1;CH2', 'P1;P2'],
  ['ch10', 'P', 'KM', 'CH10', 'P1'],
  ['gold', 'O', 'CC', 'CH2', 'P2'],
  ['other', 'B', 'CC', 'CH1', 'P1'],
].map(([Id, medals, fronts, channels, profiles]) => ({
  Id,
  Velmo_fld_medalla__c: medals,
  Velmo_fld_frente__c: fronts,
  Velmo_fld_canalHoreca__c: channels,
  Velmo_fld_perfilHostelero__c: profiles,
  Velmo_fld_requiereImplementacion__c: Id === 'gold',
}));

describe('Promotional sheet store', () => {
  let store: PromocionesDataService;

  beforeEach(() => {
    store = TestBed.inject(PromocionesDataService);
    store.setPromociones(sheets);
    const km = { KX_fld_opb__c: 'O', KX_fld_frente__c: 'KM', KX_fld_canal__c: 'CH1' };
    TestBed.inject(SegmentacionDataService).setSegmentaciones([
      { ...km, KX_fld_pdv__c: 'sol', KX_fld_perfil__c: 'TRADICIONAL' },
      { ...km, KX_fld_pdv__c: 'luna', KX_fld_perfil__c: 'TRADICIONAL' },
      { ...km, KX_fld_pdv__c: 'unknown profile', KX_fld_perfil__c: 'Nocturno' },
      { ...km, KX_fld_pdv__c: 'cc', KX_fld_frente__c: 'CC', KX_fld_perfil__c: 'Tradicional' },
    ]);
  });

  const all = sheets.map(({ Id }) => Id);

  it.each([
    ['sol', ['all', 'ch10', 'gold']],
    ['unknown profile', ['all', 'gold']],
    ['without segmentation', all],
  ])(
    'lists the promotional sheets that match the medal of a point of sale, or its front, channel and profile: %s',
    (Id, expected) => {
      const matchingSheets = store.getFichasPromocionalesBySegmentacion(
        new Account({ Id }),
        profiles,
      );
      expect(matchingSheets.map((sheet) => sheet.Id)).toEqual(expected);
    },
  );

  it.each([
    [[], []],
    [
      ['sol', 'luna'],
      ['all', 'ch10'],
    ],
    [
      ['cc', 'sol'],
      ['all', 'ch10', 'other'],
    ],
    [['unknown profile'], []],
    [['sol', 'without segmentation'], all],
  ])(
    'lists the promotional sheets that match the front, channel and profile of at least one point of sale: %j',
    (ids, expected) => {
      const accounts = ids.map((Id) => new Account({ Id }));
      const matchingSheets = store.getFichasPromocionalesBySegmentacionCuentas(accounts, profiles);
      expect(matchingSheets.map((sheet) => sheet.Id)).toEqual(expected);
    },
  );

  it('knows for which promotional sheets the material needs a service order', () => {
    const requirements = ['gold', 'all', 'none'].map((id) => store.getRequiereImplementacion(id));
    expect(requirements).toEqual([true, false, undefined]);
  });
});
