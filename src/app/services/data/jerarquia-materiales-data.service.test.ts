import { TestBed } from '@angular/core/testing';
import { VolumenPotencial } from '../../models/potential-volume';
import type { JerarquiaMateriales } from '../../models/trade-marketing';
import { JerarquiaMaterialesDataService } from './jerarquia-materiales-data.service';
import { RecordTypeDataService } from './record-type-data.service';

const SobjectType = 'KX_obj_jerarquiaMateriales__c';

/** Products, each with its ID, its level in the tree and the ID of its parent. */
const nodes: [string, unknown, string][] = [
  ['finished', 1, ''],
  ['keg', 2, 'finished'],
  ['can', 2, 'finished'],
  ['level as text', '2', 'finished'],
  ['raw material', 1, ''],
  ['malt', 2, 'raw material'],
  ['lager', 3, 'keg'],
  ['beer', 4, 'lager'],
  ['ale', 4, 'lager'],
  ['vedra', 5, 'ale'],
  ['lumbre', 5, 'beer'],
  ['astray', 5, 'missing'],
  ['can lager', 3, 'can'],
  ['can beer', 4, 'can lager'],
  ['can lumbre', 5, 'can beer'],
];

describe('Product store', () => {
  let store: JerarquiaMaterialesDataService;
  const ids = (list: JerarquiaMateriales[]) => list.map(({ Id }) => Id);

  beforeEach(() => {
    TestBed.inject(RecordTypeDataService).setRecordTypes([
      { Id: 'other object', DeveloperName: 'KX_rt_propio', SobjectType: 'KX_obj_volPotencial__c' },
      { Id: 'own', DeveloperName: 'KX_rt_propio', SobjectType },
    ]);
    store = TestBed.inject(JerarquiaMaterialesDataService);
    store.setJerarquiaMateriales([
      ...nodes.map(([Id, KX_fld_nivel__c, KX_fld_padre__c]) => ({
        Id,
        KX_fld_nivel__c,
        KX_fld_padre__c,
        KX_fld_nombre__c: Id,
        KX_fld_padreNombre__c: KX_fld_padre__c === 'finished' ? 'Producto terminado' : '',
        RecordTypeId: 'own',
      })),
      { Id: 'rival', KX_fld_nivel__c: 5, KX_fld_padre__c: 'beer', RecordTypeId: 'competitor' },
    ]);
  });

  it('lists the packaging of the brewer’s own products, and the brands that are sold in a kind of packaging', () => {
    expect(ids(store.getJerarquiaMaterialesEnvasePropio())).toEqual(['keg', 'can']);
    expect(ids(store.getJerarquiaMaterialesMarcaPropioByEnvase('keg'))).toEqual([
      'vedra',
      'lumbre',
    ]);
    expect(store.getJerarquiaMaterialesByRecordType('KX_rt_competenciaFormato')).toEqual([]);
  });

  it('finds the segments of a kind of packaging, such as lager in kegs, and the brands of a segment', () => {
    const own = store.getJerarquiaMaterialesByRecordType('KX_rt_propio');
    expect(ids(store.getJerarquiaMaterialesNivelByPadre(own, 'keg', 3))).toEqual(['lager']);
    expect(ids(store.getJerarquiaMaterialesNivel5(own, 'lager'))).toEqual(['vedra', 'lumbre']);
  });

  it('finds the packaging, segment, brand and pack format of a potential volume and of a line in the sales report', () => {
    store.append([
      { Id: 'lumbre 30 l', KX_fld_padre__c: 'lumbre', KX_fld_nombre__c: 'Lumbre 30 l' },
      { Id: 'product', KX_fld_padre__c: 'lumbre 30 l' },
    ]);
    const volume = (KX_fld_tipo__c: string, KX_fld_jm__c: string, KX_fld_jm2__c = '') =>
      new VolumenPotencial({ KX_fld_tipo__c, KX_fld_jm__c, KX_fld_jm2__c });
    const levels = [0, 1, 2, 3] as const;
    const own = ['keg', 'lager', 'lumbre', 'lumbre 30 l'];

    const potential = (record: VolumenPotencial) =>
      levels.map((level) => store.getFieldFromJerarquiaPotenciales(record, level).id);
    expect(potential(volume('2', 'lumbre 30 l'))).toEqual(own);
    expect(potential(volume('3', 'vedra', 'lager'))).toEqual(['keg', 'lager', 'ale', 'vedra']);
    expect(potential(volume('1', 'astray'))).toEqual(['', '', '', 'astray']);
    expect(levels.map((level) => store.getFieldFromInformeVentas('product', level).id)).toEqual(
      own,
    );
    expect(store.getFieldFromInformeVentas('product', 3).field).toBe('Lumbre 30 l');
  });
});
