import { litresOfLine } from '../apex/product-sales';
import { rowOf } from '../apex/rows';
import { usualYearlyLitres } from '../apex/sales';
import type { Row } from '../records';
import { packs } from '../schema/trade';
import type { Place, Places } from './outlets';
import type { Product } from './programme';
import type { Seed } from './seed';

/**
 * Creates the expected volumes of a point of sale in the Lumaro programme: how much of each product it should
 * buy.
 */
export function makeVolumes(seed: Seed, outlet: Place, products: Product[]): void {
  const size = usualYearlyLitres(rowOf(seed, 'Account', outlet.id)!) / 6000;
  products.forEach(({ id, litres }, index) =>
    seed.add('Lum_obj_resegmentacion__c', {
      Lum_fld_pdv__c: outlet.id,
      Lum_fld_producto__c: id,
      Lum_fld_volumen__c: Math.round(size * litres * (60 - 10 * index)),
    }),
  );
}

/**
 * Creates exceptional expenses of a point of sale: one new, one sent for approval, one approved, and two that
 * were approved a year ago.
 */
export function makeExpenses(
  seed: Seed,
  outlet: Place,
  distributor: Place,
  products: Product[],
  outletIndex: number,
): void {
  const expenses = [
    ['6', '1', '3', 'Toldo para la terraza', 600, 3],
    ['3', '1', '4', 'Luces del rótulo', 450, 20],
    ['1', '1', '2', 'Diez años abiertos', 200, 40],
    ['1', '2', '9', 'Vasos para la terraza', 180, 380],
    ['1', '3', '6', 'Fiesta del barrio', 350, 360],
  ] as const;
  const approval = {
    Lum_fld_aprobador__c: 'Irene Campos',
    Lum_fld_comentariosAprobador__c: 'De acuerdo con lo hablado',
  };
  expenses.forEach(([state, type, concept, detail, baseAmount, daysAgo], expenseIndex) => {
    const amount = baseAmount + ((outletIndex * (3 + expenseIndex)) % 8) * 20;
    const expense = seed.add('Lum_obj_gastosExcepcionales__c', {
      CreatedDate: seed.time(-daysAgo, 12),
      Lum_fld_pdv__c: outlet.id,
      Lum_fld_distribuidor__c: distributor.id,
      Lum_fld_tipoGasto__c: type,
      Lum_fld_concepto__c: concept,
      Lum_fld_detalle__c: detail,
      Lum_fld_importe__c: amount,
      Lum_fld_estado__c: state,
      ...(state === '1' && { ...approval, Lum_fld_fechaAprobacion__c: seed.day(5 - daysAgo) }),
    });
    [50, 30, 20].forEach((percent, index) =>
      seed.add('Lum_obj_repartoGasto__c', {
        Lum_fld_gasto__c: expense,
        Lum_fld_producto__c: products[index].id,
        Lum_fld_volumen__c: percent * 10,
        Lum_fld_reparto__c: state === '6' ? 0 : (amount * percent) / 100,
      }),
    );
  });
}

interface PolicyLine {
  state: string;
  product: Product;
  /** Discount of the type "Bonificación", in percent. */
  bonus: number;
  rappel?: number;
  /** Whether the point of sale buys the product from its second distributor. */
  isSecondDistributor?: boolean;
}

/**
 * Creates commercial policies for some points of sale in the Lumaro programme. Some discounts in them are
 * approved, and others are under negotiation, rejected, or higher than allowed.
 */
export function makePolicies(
  seed: Seed,
  { outlets, distributors }: Places,
  products: Product[],
): void {
  const [kegs, bottles, cans, others] = packs.map((pack) =>
    products.filter((product) => product.pack === pack),
  );
  const fewLines = (keg: Product): PolicyLine[] => [
    { state: '1', product: keg, bonus: 5 },
    { state: '3', product: keg, bonus: 7 },
    { state: '1', product: bottles[0], bonus: 4 },
    { state: '6', product: bottles[2], bonus: 6 },
  ];
  const manyLines: PolicyLine[] = [
    { state: '1', product: kegs[0], bonus: 5 },
    { state: '3', product: kegs[0], bonus: 6.5 },
    { state: '1', product: kegs[1], bonus: 4.5 },
    { state: '1', product: kegs[1], bonus: 4, isSecondDistributor: true },
    { state: '6', product: kegs[1], bonus: 11, isSecondDistributor: true },
    { state: '1', product: kegs[2], bonus: 3, rappel: 1.5 },
    { state: '2', product: kegs[2], bonus: 9, rappel: 3 },
    { state: '1', product: kegs[5], bonus: 2.5, rappel: 1, isSecondDistributor: true },
    { state: '6', product: kegs[7], bonus: 4 },
    { state: '1', product: bottles[0], bonus: 4 },
    { state: '6', product: bottles[0], bonus: 5 },
    { state: '1', product: bottles[2], bonus: 3, rappel: 1, isSecondDistributor: true },
    { state: '3', product: bottles[4], bonus: 3.5 },
  ];
  const shopLines: PolicyLine[] = [
    { state: '1', product: cans[0], bonus: 6 },
    { state: '6', product: cans[0], bonus: 7 },
    { state: '1', product: cans[4], bonus: 5, rappel: 1, isSecondDistributor: true },
    { state: '1', product: others[3], bonus: 3, rappel: 1 },
  ];
  // Commercial policies: the index of the point of sale, the distance from its first to its second
  // distributor in the list of distributors, and the policy lines. Only shops get discounts on cans.
  const policies: [outlet: number, second: number, lines: PolicyLine[]][] = [
    [4, 2, fewLines(kegs[1])],
    [0, 1, manyLines],
    [12, 1, [...manyLines, ...shopLines]],
    [16, 2, manyLines],
    [24, 1, manyLines],
    [40, 2, fewLines(kegs[6])],
    [36, 1, [...manyLines, ...shopLines]],
  ];
  const lineIds = policies.flatMap(([outletIndex, second, lines]) =>
    lines.map((line) =>
      seed.add('Lum_obj_politicacomercial__c', {
        Lum_fld_pdv__c: outlets[outletIndex].id,
        Lum_fld_distribuidor__c:
          distributors[
            (outletIndex + (line.isSecondDistributor ? second : 0)) % distributors.length
          ].id,
        ...policyOf(seed, line),
      }),
    ),
  );
  // Set the estimated volumes after all policy lines were created. They are calculated from the sales, and
  // the simulated sales depend on which policy lines are approved.
  for (const id of lineIds) {
    const line = rowOf(seed, 'Lum_obj_politicacomercial__c', id)!;
    line['Lum_fld_volumenEstimado__c'] = Math.round(litresOfLine(seed, line, 0, 12));
  }
}

function policyOf(seed: Seed, { state, product, bonus, rappel = 2 }: PolicyLine): Row {
  return {
    Lum_fld_productoKX__c: product.id,
    Lum_fld_estado__c: state,
    Lum_fld_bonificacion__c: bonus,
    Lum_fld_unidadesBonificacion__c: '2',
    Lum_fld_mesInicioBonificacion__c: '1',
    Lum_fld_bonificacionPorcentaje__c: bonus,
    Lum_fld_rappel__c: rappel,
    Lum_fld_unidadesRappel__c: '2',
    Lum_fld_periodoRappel__c: '3',
    Lum_fld_mesInicioRappel__c: '1',
    Lum_fld_rappelPorcentaje__c: rappel,
    Lum_fld_unidadesAAEE__c: '2',
    Lum_fld_AAEEporcentaje__c: 0.5,
    Lum_fld_dtoMaxSegmentoPorcentaje__c: '10',
    Lum_fld_dtoMaxSegmentoEuroLitro__c: '0.24',
    Lum_fld_dtoMaxSegmentoEuroUnidad__c: `${Math.round(product.litres * 24) / 100}`,
    ...(approverComments[state] && {
      Lum_fld_nombreAprobador__c: 'Irene Campos',
      Lum_fld_comentariosAprobador__c: approverComments[state],
      Lum_fld_fechaAprobacion__c: seed.day(-60),
    }),
  };
}

/** Comment of the person who has approved or rejected a policy line, by the state of the line. */
const approverComments: Record<string, string | undefined> = {
  1: 'De acuerdo',
  2: 'El volumen no justifica este descuento',
};
