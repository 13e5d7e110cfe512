import { rowOf } from '../apex/rows';
import { usualYearlyLitres } from '../apex/sales';
import type { Place } from './outlets';
import type { Competitors, Product } from './programme';
import type { Seed } from './seed';

const object = 'KX_obj_volPotencial__c';

/**
 * Creates potential volumes, which say how many litres a point of sale could buy in a year. One point of sale
 * in four has none yet.
 */
export function makePotentialVolumes(
  seed: Seed,
  outlets: Place[],
  products: Product[],
  { formats, brands }: Competitors,
): void {
  const ownType = seed.recordType(object, 'KX_rt_propio');
  const competitorType = seed.recordType(object, 'KX_rt_competencia');
  outlets.forEach((outlet, index) => {
    if (index % 4 === 1) return;
    const add = (tipo: string | null, RecordTypeId: string, litres: number, nodes: string[]) =>
      seed.add(object, {
        RecordTypeId,
        KX_fld_pdv__c: outlet.id,
        KX_fld_tipo__c: tipo,
        KX_fld_jm__c: nodes[0],
        KX_fld_jm2__c: nodes[1] ?? null,
        KX_fld_volumen__c: litres,
      });
    const product = (offset: number) => products[(index + offset) % products.length];
    const litres = usualYearlyLitres(rowOf(seed, 'Account', outlet.id)!);
    add('2', ownType, 0.2 * litres, [product(0).format]);
    add('1', ownType, 0.075 * litres, [product(7).format]);
    // The next potential volume is an old one, which has no type.
    add(null, ownType, 237.6, [product(15).format]);
    add('3', competitorType, 0.15 * litres, [brands[index % 4], formats[index % 4]]);
    if (index % 2 === 0) add('3', competitorType, 316.8, [brands[(index + 1) % 4], formats[3]]);
  });
}
