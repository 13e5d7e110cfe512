import type { Place, Places } from './outlets';
import type { Product } from './programme';
import type { Seed } from './seed';

/** What the programme expects a point of sale to take of each product. */
export function makeVolumes(seed: Seed, outlet: Place, products: Product[]): void {
  products.forEach(({ id, litres }, at) =>
    seed.add('Lum_obj_resegmentacion__c', {
      Lum_fld_pdv__c: outlet.id,
      Lum_fld_producto__c: id,
      Lum_fld_volumen__c: litres * (60 - 10 * at),
    }),
  );
}

/** One expense still to be distributed, one sent and one approved. */
export function makeExpenses(
  seed: Seed,
  outlet: Place,
  distributor: Place,
  products: Product[],
): void {
  const expenses = [
    ['6', '3', 'Toldo para la terraza', 600],
    ['3', '4', 'Luces del rótulo', 450],
    ['1', '2', 'Diez años abiertos', 200],
  ] as const;
  const approval = {
    Lum_fld_aprobador__c: 'Irene Campos',
    Lum_fld_fechaAprobacion__c: seed.day(-15),
    Lum_fld_comentariosAprobador__c: 'De acuerdo con lo hablado',
  };
  for (const [state, concept, detail, amount] of expenses) {
    const expense = seed.add('Lum_obj_gastosExcepcionales__c', {
      Lum_fld_pdv__c: outlet.id,
      Lum_fld_distribuidor__c: distributor.id,
      Lum_fld_tipoGasto__c: '1',
      Lum_fld_concepto__c: concept,
      Lum_fld_detalle__c: detail,
      Lum_fld_importe__c: amount,
      Lum_fld_estado__c: state,
      ...(state === '1' && approval),
    });
    [50, 30, 20].forEach((percent, at) =>
      seed.add('Lum_obj_repartoGasto__c', {
        Lum_fld_gasto__c: expense,
        Lum_fld_producto__c: products[at].id,
        Lum_fld_volumen__c: percent * 10,
        Lum_fld_reparto__c: state === '6' ? 0 : (amount * percent) / 100,
      }),
    );
  }
}

/** Policies of some points of sale in the programme: agreed, under negotiation, and too high. */
export function makePolicies(
  seed: Seed,
  { outlets, distributors }: Places,
  products: Product[],
): void {
  const [bottle, can] = ['Botella Hosteleria', 'Latas'].map((pack) =>
    products.find((product) => product.pack === pack)!,
  );
  // The first distributor of each of these is in the programme too.
  for (const at of [0, 4, 12, 16, 24, 28]) {
    const barrel = products[at / 4];
    const lines: [state: string, product: Product, bonus: number][] = [
      ['1', barrel, 5],
      ['3', barrel, 7],
      ['1', bottle, 4],
      ['6', can, 12],
    ];
    for (const [state, product, bonus] of lines) {
      const volume = product.litres * 40;
      seed.add('Lum_obj_politicacomercial__c', {
        Lum_fld_pdv__c: outlets[at].id,
        Lum_fld_distribuidor__c: distributors[at % distributors.length].id,
        Lum_fld_productoKX__c: product.id,
        Lum_fld_estado__c: state,
        Lum_fld_volumenEstimado__c: volume,
        Lum_fld_volumenYtd__c: volume / 4,
        Lum_fld_ventaNetaEstimada__c: volume * 2,
        Lum_fld_ventaNetaAA__c: volume * 1.75,
        Lum_fld_bonificacion__c: bonus,
        Lum_fld_unidadesBonificacion__c: '2',
        Lum_fld_mesInicioBonificacion__c: '1',
        ...inEveryUnit('bonificacion', bonus, product),
        Lum_fld_rappel__c: 2,
        Lum_fld_unidadesRappel__c: '2',
        Lum_fld_periodoRappel__c: '3',
        Lum_fld_mesInicioRappel__c: '1',
        ...inEveryUnit('rappel', 2, product),
        Lum_fld_unidadesAAEE__c: '2',
        ...inEveryUnit('AAEE', 0.5, product),
        Lum_fld_dtoMaxSegmentoPorcentaje__c: '10',
        Lum_fld_dtoMaxSegmentoEuroLitro__c: '0.24',
        Lum_fld_dtoMaxSegmentoEuroUnidad__c: `${Math.round(product.litres * 24) / 100}`,
        ...(state === '1' && {
          Lum_fld_nombreAprobador__c: 'Irene Campos',
          Lum_fld_comentariosAprobador__c: 'De acuerdo',
          Lum_fld_fechaAprobacion__c: seed.day(-60),
        }),
      });
    }
  }
}

/** A discount in percent of the tariff, and what that is in euros. */
const inEveryUnit = (discount: string, percent: number, { litres }: Product) => ({
  [`Lum_fld_${discount}Porcentaje__c`]: percent,
  [`Lum_fld_${discount}EuroLitro__c`]: (percent * 24) / 1000,
  [`Lum_fld_${discount}EuroUnidad__c`]: Math.round(percent * litres * 2.4) / 100,
});
