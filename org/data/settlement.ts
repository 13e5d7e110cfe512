import type { Place, Places } from './outlets';
import type { Product } from './programme';
import type { Seed } from './seed';

const month = (seed: Seed, offset: number) =>
  String(((seed.today.getMonth() + 12 + offset) % 12) + 1).padStart(2, '0');

/**
 * Creates products that a distributor has given to a point of sale free of charge. The brewer still has to
 * pay the distributor for them.
 */
export function makeFreeUnits(
  seed: Seed,
  outlet: Place,
  distributor: Place,
  products: Product[],
): void {
  products.slice(0, 3).forEach(({ id, litres }, index) => {
    const units = [6, 12, 3][index];
    seed.add('Lum_obj_unidadesRegaladasRappel__c', {
      Lum_fld_pdv__c: outlet.id,
      Lum_fld_distribuidor__c: distributor.id,
      Lum_fld_producto__c: id,
      Lum_fld_tarifaUnidad__c: Math.round(litres * 240 * units) / 100,
      Lum_fld_unidadesPropuestas__c: units,
      Lum_fld_unidades__c: units,
      Lum_fld_concepto__c: `${index + 1}`,
      Lum_fld_mesTransmision__c: month(seed, -2 - index),
      Lum_fld_mesLiquidacion__c: month(seed, -index),
    });
  });
}

/**
 * Promotional modules, such as "buy five boxes and get one free". Each has a code, a description, a type, the
 * discount as a fraction of the price, and for each product the number of boxes that are sold or given away.
 */
const modules: [string, string, string, number, sold: number[], free: number[]][] = [
  ['M-104', 'Cinco cajas y una de regalo', 'Cajas', 0.1667, [5], [1]],
  ['M-101', 'Terraza de verano', 'Barril', 0.1429, [4, 2], [1]],
  ['M-104', 'Cinco cajas y una de regalo, otoño', 'Cajas', 0.1667, [5, 5], [1, 1]],
  ['M-107', 'Primer pedido', 'Apertura', 0.25, [3], []],
  // The promotional module "Navidad" has no products yet.
  ['M-110', 'Navidad', 'Cajas', 0.1, [], []],
];

/** Creates the promotional modules of all distributors except the last one. */
export function makeModules(seed: Seed, { distributors }: Places, products: Product[]): void {
  const kind = (name: string) => seed.recordType('Lum_obj_ModuloSKU__c', name);
  distributors.slice(0, -1).forEach((distributor, distributorIndex) =>
    modules.forEach(([code, description, type, share, sold, free], index) => {
      const id = seed.add('Lum_obj_ModuloPromocional__c', {
        Name: `MP-${distributorIndex + 1}${index + 1}`,
        Lum_fld_Distribuidor__c: distributor.id,
        Lum_fld_DistCode__c: `D${String(distributorIndex + 1).padStart(4, '0')}`,
        Lum_fld_ZolkCode__c: code,
        Lum_fld_IdSAP__c: `${8000 + distributorIndex * 10 + index}`,
        Lum_fld_Descripcion__c: description,
        Lum_fld_TipoModulo__c: type,
        Lum_fld_Porcentaje__c: share,
        Lum_fld_FechaInicio__c: seed.day(-60 + index * 20),
        Lum_fld_FechaFin__c: seed.day(30 + index * 20),
      });
      [...sold, ...free].forEach((boxes, line) => {
        const product = products[(distributorIndex + index * 3 + line) % products.length];
        seed.add('Lum_obj_ModuloSKU__c', {
          Name: `${code}-${line + 1}`,
          RecordTypeId: kind(line < sold.length ? 'Lum_rt_vendes' : 'Lum_rt_regalas'),
          Lum_fld_ModuloPromocional__c: id,
          Lum_fld_SKU__c: product.code,
          Lum_fld_Description__c: product.name,
          Lum_fld_Boxes__c: boxes,
        });
      });
    }),
  );
}
