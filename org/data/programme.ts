import { complianceFields } from '../apex/assortment';
import { productSalesOf } from '../apex/product-sales';
import { rowOf, rowsBy } from '../apex/rows';
import type { Value } from '../records';
import { brands, packs } from '../schema/trade';
import type { People } from './organisation';
import { makeExpenses, makePolicies, makeVolumes } from './lumaro';
import type { Places } from './outlets';
import { makePotentialVolumes } from './potential-volumes';
import type { Seed } from './seed';
import { makeFreeUnits, makeModules } from './settlement';

export interface Product {
  id: string;
  code: string;
  name: string;
  brand: string;
  pack: string;
  litres: number;
  /** ID of the product's pack format, such as kegs of 50 litres, in the tree of products. */
  format: string;
}

const formats: Record<string, [name: string, litres: number][]> = {
  Barril: [
    ['30 L', 30],
    ['50 L', 50],
  ],
  'Botella Hosteleria': [['1/3', 8]],
  Latas: [['33 cl', 7.92]],
  'Otras Botellas': [['75 cl', 9]],
};

/**
 * Returns the litres in one unit, such as a keg or a box of bottles. Returns undefined if the pack format is
 * unknown.
 */
export const litresOf = (pack: Value, format: Value) =>
  formats[pack as string]?.find(([name]) => name === format)?.[1];

/**
 * Discounts by medal, as fractions of the price: the highest one that the discount matrix allows, and the one
 * that distributors have really given in the exceptions.
 */
const discountsByMedal: Record<string, [allowed: number, given: number]> = {
  O: [0.125, 0.175],
  P: [0.1, 0.15],
  B: [0.075, 0.125],
};

/** Creates the tree of products, the products themselves, and the data of the Lumaro programme. */
export function makeProgramme(seed: Seed, people: People, places: Places): Product[] {
  const products = makeOwnProducts(seed);
  const competitors = makeCompetitors(seed);
  makePotentialVolumes(seed, places.outlets, products, competitors);

  places.distributors
    .filter((_, index) => index % 3 !== 2)
    .slice(0, 8)
    .forEach((distributor) =>
      products.forEach((product, index) =>
        seed.add('Lum_obj_matrizdescuento__c', {
          Lum_fld_distribuidor__c: distributor.id,
          Lum_fld_producto__c: product.id,
          Lum_fld_idproducto__c: product.code,
          Lum_fld_marcamarketing__c: product.brand,
          Lum_fld_tipodeenvase__c: product.pack,
          Lum_fld_prioridadEstrategica__c: `${(index % 3) + 1}`,
          Lum_fld_tarifa__c: Math.round(product.litres * 240) / 100,
          Lum_fld_sobretarifa__c: index % 4 ? 0 : Math.round(product.litres * 260) / 100,
          Lum_fld_PrecioFin__c: Math.round(product.litres * 215) / 100,
          Lum_fld_litros_unidad__c: product.litres,
          Lum_fld_porcentajeoro__c: discountsByMedal['O'][0],
          Lum_fld_porcentajeplata__c: discountsByMedal['P'][0],
          Lum_fld_porcentajebronce__c: discountsByMedal['B'][0],
          Lum_fld_euroLitroOro__c: 0.3,
          Lum_fld_euroLitroPlata__c: 0.24,
          Lum_fld_euroLitroBronce__c: 0.18,
          Lum_fld_euroUnidadOro__c: Math.round(product.litres * 30) / 100,
          Lum_fld_euroUnidadPlata__c: Math.round(product.litres * 24) / 100,
          Lum_fld_euroUnidadBronce__c: Math.round(product.litres * 18) / 100,
        }),
      ),
    );

  const programmeOutlets = places.outlets.filter((_, index) => index % 4 === 0).slice(0, 15);
  programmeOutlets.forEach((outlet, index) => {
    const product = products[index % products.length];
    const [segmentation] = rowsBy(seed, 'KX_obj_segmentacion__c', 'KX_fld_pdv__c', outlet.id);
    const [allowed, given] = discountsByMedal[segmentation['KX_fld_opb__c'] as string];
    const euros = (share: number, litres: number) => Math.round(240 * share * litres) / 100;
    seed.add('Lum_obj_descuento__c', {
      Name: `DE-${1000 + index}`,
      Lum_fld_Pdv__c: outlet.id,
      Lum_fld_Distribuidor__c: places.distributors[index % 2].id,
      // One discount has no product, and another one has the code of a product that is no longer sold.
      Lum_fld_ProductoId__c: index === 13 ? null : index === 14 ? '69999' : product.code,
      Lum_fld_Descripcion__c: product.name,
      // Some discounts have the same SAP ID, as if SAP had sent them together.
      Lum_fld_IdSAP__c: index % 5 ? `${900000 + index}` : '900000',
      Lum_fld_Month__c: seed.today.getMonth() + 1,
      Lum_fld_Year__c: seed.today.getFullYear(),
      Lum_fld_FechaLiquidacion__c: seed.day(10),
      // The fields with "Max" have the discount that the distributor has really given, which is higher.
      Lum_fld_Discount__c: allowed,
      Lum_fld_MaxDiscount__c: given,
      Lum_fld_DiscountLit__c: euros(allowed, 1),
      Lum_fld_MaxDiscountLit__c: euros(given, 1),
      Lum_fld_DiscountUni__c: euros(allowed, product.litres),
      Lum_fld_MaxDiscountUni__c: euros(given, product.litres),
      OwnerId: people.gca,
    });
    const boughtProducts = products.filter((_, productIndex) => productIndex % 7 === index % 7);
    makeVolumes(seed, outlet, boughtProducts);
    makeExpenses(seed, outlet, places.distributors[index % 2], boughtProducts, index);
    makeFreeUnits(seed, outlet, places.distributors[index % 2], boughtProducts);
  });
  makeModules(seed, places, products);
  makePolicies(seed, places, products);
  // Store each point of sale's compliance with the recommended assortment in its account, because calculating
  // it in every query would be slow.
  for (const { id } of places.outlets) {
    const outlet = rowOf(seed, 'Account', id)!;
    Object.assign(outlet, complianceFields(productSalesOf(seed, outlet, 2)));
  }
  return products;
}

/**
 * Creates the brewer's products and their tree, which has these levels: pack, segment, group, brand, pack
 * format and product.
 */
function makeOwnProducts(seed: Seed): Product[] {
  const products: Product[] = [];
  const node = nodeMaker(seed, 'KX_rt_propio');
  // Create another node before the root of the tree, because the real org doesn't always return the root
  // first.
  node('Sin asignar', 2, null);
  const root = node('Producto terminado', 1, null);
  for (const pack of packs) {
    const packNode = node(pack, 2, root);
    const groups = ['Lager', 'Especiales'].map((segment) =>
      node('Cerveza', 4, node(segment, 3, packNode)),
    );
    node('Sin asignar', 5, groups[0]);
    // Add one brand a second time. After a brand has moved to another segment, the real org's tree has it in
    // both.
    node(brands[0], 5, groups[1]);
    for (const [index, brand] of brands.entries()) {
      const brandNode = node(brand, 5, groups[index % 2]);
      // "Vedra Sin" has a single pack format for kegs of all sizes.
      const sharedFormat = pack === 'Barril' && brand === 'Vedra Sin' && node(pack, 6, brandNode);
      for (const [format, litres] of formats[pack]) {
        const name = `${brand} ${pack === 'Barril' ? 'barril ' : ''}${format}`;
        const formatNode = sharedFormat || node(`${pack} ${format}`, 6, brandNode);
        const material = node(name, 7, formatNode);
        const code = `${70001 + products.length}`;
        const id = seed.add('Product2', {
          Name: name,
          KX_fld_materialCod__c: `00000000${code}`,
          KX_fld_materialCodNum__c: code,
          KX_fld_jmMaterial__c: name,
          KX_fld_jmEnvase__c: pack,
          KX_fld_jmCapacidad__c: format,
          KX_fld_jmMarcaHoreca__c: brand,
          KX_fld_jmMarcaMarketing__c: brand,
          KX_fld_jmDescMarcaNombre__c: name,
          KX_fld_jmDescripcionMarca__c: material.id,
        });
        products.push({ id, code, name, brand, pack, litres, format: formatNode.id });
      }
    }
  }
  return products;
}

/** IDs of competitors' pack formats and brands in the tree of products. */
export interface Competitors {
  formats: string[];
  brands: string[];
}

function makeCompetitors(seed: Seed): Competitors {
  const competitors: Competitors = { formats: [], brands: [] };
  const format = nodeMaker(seed, 'KX_rt_competenciaFormato');
  format('Sin asignar', 2, null);
  const formatRoot = format('Formatos', 1, null);
  for (const pack of ['Barril', 'Botella']) {
    const parent = format(pack, 2, formatRoot);
    for (const size of pack === 'Barril' ? ['30 L', '50 L'] : ['1/3', '1/5'])
      competitors.formats.push(format(`${pack} ${size}`, 3, parent).id);
  }
  const material = nodeMaker(seed, 'KX_rt_competenciaMaterial');
  material('Sin asignar', 2, null);
  const materialRoot = material('Marcas', 1, null);
  for (const segment of ['Lager', 'Especiales']) {
    const parent = material(segment, 2, materialRoot);
    for (const brand of ['Ribera', 'Montaraz'])
      competitors.brands.push(material(`${brand} ${segment}`, 3, parent).id);
  }
  return competitors;
}

interface TreeNode {
  id: string;
  name: string;
}

function nodeMaker(seed: Seed, recordType: string) {
  const RecordTypeId = seed.recordType('KX_obj_jerarquiaMateriales__c', recordType);
  let code = 0;
  return (name: string, level: number, parent: TreeNode | null): TreeNode => ({
    name,
    id: seed.add('KX_obj_jerarquiaMateriales__c', {
      RecordTypeId,
      Name: name,
      KX_fld_nombre__c: name,
      KX_fld_nivel__c: level,
      KX_fld_padre__c: parent?.id ?? null,
      KX_fld_padreNombre__c: parent?.name ?? null,
      KX_fld_codigoCRM__c: `${level}-${++code}`,
      KX_fld_codigoDw__c: `${level}${code}`,
    }),
  });
}
