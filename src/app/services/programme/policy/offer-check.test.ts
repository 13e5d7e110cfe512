/*
 * Checks which offers are refused before they reach a point of sale, with which message, and how
 * an offer compares with the maximum discount. Nearly all cases use the same keg, whose price of
 * 100 euros for 50 litres makes 2 euros per litre, so 0.02 euros per litre equal 1 percent. Each
 * case changes only the fields that matter to it, in the offer, in the current policy line or in
 * the row of the matrix. The tables then give the expected message or verdict, and undefined means
 * that nothing stands in the way of the offer.
 */
import { MatrizDescuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { obstacleOf, compareWithMaximum } from './offer-check';

/**
 * By default all discounts are in percent. The given values are applied last, so a case can also
 * replace a unit by null.
 */
const line = (values: Partial<PoliticaComercialSF>) =>
  Object.assign(new PoliticaComercialSF(), {
    ...{ idProducto: 'A', idDistribuidor: '1', envaseProducto: 'Barril' },
    ...{ unidadesBonificacion: '2', unidadesRappel: '2', unidadesAAEE: '2' },
    ...values,
  });
/**
 * Row of the discount matrix for a keg that contains 50 litres and costs 100 euros. Points of sale with a
 * gold medal get up to 20 % off.
 */
const keg = {
  Lum_fld_producto__c: 'A',
  Lum_fld_distribuidor__c: '1',
  Lum_fld_litros_unidad__c: 50,
  Lum_fld_tarifa__c: 100,
  Lum_fld_PrecioFin__c: 80,
  Lum_fld_porcentajeoro__c: 0.2,
};
const months = { mesInicioBonificacion: '1', mesInicioRappel: '1', periodoRappel: '1' };

/**
 * Returns only the message, which is the second element of the obstacle, or undefined if there is
 * none. Values in `row` are merged into the keg, while null leaves the matrix empty. The default
 * state '2' of the current line means rejected, and in this state no start months are required. A
 * case that passes its own `counterpart` replaces this default completely, including the state.
 */
const check = (
  offer: Partial<PoliticaComercialSF>,
  { row = {}, medal = 'O', establishment = '1', counterpart = { estado: '2' } } = {} as {
    row?: object | null;
    medal?: string;
    establishment?: string;
    counterpart?: Partial<PoliticaComercialSF>;
  },
) =>
  obstacleOf(line(offer), {
    counterpart: line(counterpart),
    matrix: row ? [new MatrizDescuento({ ...keg, ...row })] : [],
    medal,
    establishment,
  })?.[1];

const tooMuchMessage = 'No puede superar el 100% de descuento';
/**
 * This is a matcher for part of the text, so it only works with `toEqual`. With `toBe` it would be
 * compared as an object and never match a message.
 */
const aboveMatrixMessage = expect.stringContaining('"Resolve"') as string;
const resolveRow = { Lum_fld_prioridadEstrategica__c: '3' };

// The two rejections for missing months use the states '1' and '6' of the current line. The rappel
// needs both its start month and its period, so the start month alone isn't enough. Full messages
// have to match exactly, including the space at the end of the one for the bonus.
it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], string | undefined]>([
  ['accepts an offer without discounts', {}, {}, undefined],
  [
    'rejects a rappel (periodic rebate) without its period',
    { rappel: 2, mesInicioRappel: '1' },
    { counterpart: { estado: '1' } },
    'Debe introducir mes efecto y preiodicidad del rappel',
  ],
  [
    'rejects a bonus without its start month',
    { bonificacion: 2 },
    { counterpart: { estado: '6' } },
    'Debe introducir mes efecto bonificación ',
  ],
  [
    'accepts a rappel and a bonus with their start months and period',
    { ...months, rappel: 2, bonificacion: 2 },
    { counterpart: { estado: '1' } },
    undefined,
  ],
  [
    'accepts a rappel and a bonus without months if the current policy line was rejected',
    { rappel: 2, bonificacion: 2 },
    {},
    undefined,
  ],
  [
    'rejects a product that is missing in the discount matrix',
    {},
    { row: null },
    expect.stringContaining('no tiene matriz'),
  ],
])(
  'Before a discount is offered to a point of sale, a check %s',
  (_, offer, circumstances, message) => expect(check(offer, circumstances)).toEqual(message),
);

// The discounts are added up and compared with the price. In percent, 99 + 1 is just accepted and
// 99.5 + 1 is not. Per litre the limit is 100 / 50 = 2 euros: 2.00005 makes 100.0025 euros per
// keg, which is tolerated, but 2.01 makes 100.50 euros. With the surcharge price of 120 euros the
// limit rises to 2.40 euros per litre, so 2.01 is accepted.
it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], boolean]>([
  [
    'accepts a total of exactly 100 %, including the discount from a special agreement (AAEE)',
    { bonificacionPorcentaje: 99 },
    { counterpart: { AAEEporcentaje: 1 } },
    false,
  ],
  [
    'rejects a total of more than 100 %, including the discount from a special agreement (AAEE)',
    { bonificacionPorcentaje: 99.5 },
    { counterpart: { AAEEporcentaje: 1 } },
    true,
  ],
  [
    'ignores a special agreement (AAEE) if the offer has no unit for it',
    { bonificacionPorcentaje: 100, unidadesAAEE: null },
    { counterpart: { AAEEeurolitro: 0.02 } },
    false,
  ],
  [
    'accepts a discount per litre that equals the price',
    { bonificacionEuroLitro: 2, unidadesBonificacion: '1' },
    {},
    false,
  ],
  [
    'accepts a discount that exceeds the price by less than a cent per keg',
    { bonificacionEuroLitro: 2.00005, unidadesBonificacion: '1' },
    {},
    false,
  ],
  [
    'rejects a discount that exceeds the price by a cent per litre',
    { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' },
    {},
    true,
  ],
  [
    'accepts a discount above the normal price if a higher price with surcharge applies',
    { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' },
    { row: { Lum_fld_sobretarifa__c: 120 } },
    false,
  ],
  [
    'accepts a discount of half a euro per unit if the product has no price',
    { rappelEuroUnidad: 0.5, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
  [
    'rejects a discount of two euros per unit if the product has no price',
    { rappelEuroUnidad: 2, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    true,
  ],
  [
    'accepts an empty discount if the product has no price',
    { bonificacionEuroUnidad: null as never, unidadesBonificacion: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
])(
  'The check whether a discount is higher than the price %s',
  (_, offer, circumstances, isRefused) =>
    expect(check(offer, circumstances)).toBe(isRefused ? tooMuchMessage : undefined),
);

// The rappel is 40 euros in all cases and the number in the table is the bonus. The limit for cans
// is the final price of 80 euros, not the normal price of 100: 40 + 40 is accepted and 40.5 + 40
// is refused. The bar is refused with only 45 euros, so its type is the reason. Without a row in
// the matrix, a wholesaler gets the message about too much discount instead of the one about the
// missing row.
it.each([
  [
    'rejects an offer of cans to a bar',
    { establishment: '1' },
    5,
    "El PDV debe ser 'Alimentación Moderna/Mayorista'",
  ],
  [
    'accepts an offer of cans to a wholesaler with discounts up to the price of the cans',
    { establishment: '8' },
    40,
    undefined,
  ],
  [
    'rejects an offer of cans to a wholesaler with discounts above the price of the cans',
    { establishment: '8' },
    40.5,
    tooMuchMessage,
  ],
  [
    "rejects an offer of cans to a wholesaler if the discount matrix doesn't contain the cans",
    { establishment: '8', row: null },
    1,
    tooMuchMessage,
  ],
])(
  'Only wholesalers can get discounts on cans. The check of such an offer %s',
  (_, circumstances, euros, message) =>
    expect(
      check(
        {
          envaseProducto: 'Latas',
          ...{ unidadesBonificacion: '3', unidadesRappel: '3' },
          ...{ bonificacionEuroUnidad: euros, rappelEuroUnidad: 40 },
        },
        circumstances,
      ),
    ).toBe(message),
);

// The maximum for gold is 20 percent, so 20.5 is refused. A higher discount is accepted only if it
// is lower than the current one: 25 passes when the current line has 26, but not when it has 25 as
// well. Without a medal there is no maximum, so even 1 percent is refused. The last case replaces
// the marked row by one without the mark, and then 25 percent is no problem.
it.each([
  [20, {}, undefined],
  [20.5, {}, aboveMatrixMessage],
  [25, { counterpart: { bonificacionPorcentaje: 25 } }, aboveMatrixMessage],
  [25, { counterpart: { bonificacionPorcentaje: 26 } }, undefined],
  [1, { medal: '' }, aboveMatrixMessage],
  [25, { row: {} }, undefined],
])(
  'If the discount matrix marks a product as "Resolve", offers can\'t exceed its maximum discount: %s percent in the circumstances %o gets the error message %o',
  (percent, circumstances, message) =>
    expect(
      check({ bonificacionPorcentaje: percent }, { row: resolveRow, ...circumstances }),
    ).toEqual(message),
);

it('If the discount matrix has several rows for a product, the maximum discount in the last row applies. Offers can\'t exceed it if any of the rows is marked as "Resolve"', () => {
  // The first row is marked and allows 50 percent, the last is unmarked and allows 20. An offer of
  // 21 percent is refused, which needs the mark of the first row and the maximum of the last, so
  // the order of the rows matters.
  const matrix = [{ ...resolveRow, Lum_fld_porcentajeoro__c: 0.5 }, {}].map(
    (row) => new MatrizDescuento({ ...keg, ...row }),
  );
  const circumstances = { matrix, medal: 'O', establishment: '1' };
  expect(obstacleOf(line({ bonificacionPorcentaje: 20 }), circumstances)).toBeUndefined();
  expect(obstacleOf(line({ bonificacionPorcentaje: 21 }), circumstances)?.[1]).toEqual(
    aboveMatrixMessage,
  );
});

it.each<[string, Partial<PoliticaComercialSF>, string]>([
  [
    '"within" for exactly the maximum in percent',
    { bonificacion: 19, bonificacionPorcentaje: 19 },
    'within',
  ],
  [
    '"above" for more than the maximum in percent',
    { bonificacion: 19.01, bonificacionPorcentaje: 19.01 },
    'above',
  ],
  // The maximum of 20 % equals 0.4 euros per litre, but the discount matrix only allows 0.39 euros per litre.
  [
    '"above" for more than the maximum in euros per litre',
    { bonificacion: 0.38, bonificacionEuroLitro: 0.38, unidadesBonificacion: '1' },
    'above',
  ],
  [
    '"within" for a bonus in percent and a rappel in euros that reach the maximum together',
    {
      ...{ bonificacion: 9, bonificacionPorcentaje: 9 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'within',
  ],
  [
    '"above" for a bonus in percent and a rappel in euros that exceed the maximum together',
    {
      ...{ bonificacion: 9.5, bonificacionPorcentaje: 9.5 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'above',
  ],
  [
    '"within" for euros per litre if the org has no unit for the bonus',
    { bonificacion: 0.37, bonificacionEuroLitro: 0.37, unidadesBonificacion: null },
    'within',
  ],
  [
    '"above" for more than the maximum per can if the org has no unit for the bonus',
    {
      ...{ envaseProducto: 'Latas', unidadesBonificacion: '' },
      ...{ bonificacion: 0.06, bonificacionEuroUnidad: 0.06 },
    },
    'above',
  ],
  [
    '"above" for a bonus in percent and a rappel without a unit that exceed the maximum together',
    {
      ...{ bonificacion: 9.5, bonificacionPorcentaje: 9.5 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: null },
    },
    'above',
  ],
])(
  'Comparing the sum of an offer and the discount from a special agreement (AAEE) with the maximum discount returns %s',
  (_, offer, verdict) => {
    // The agreement is given both in percent and in euros per litre, with the same value at this
    // price, so it can be added to an offer in either unit.
    const agreed = line({ AAEEporcentaje: 1, AAEEeurolitro: 0.02 });
    const maximums = { Lum_fld_euroLitroOro__c: 0.39, Lum_fld_euroUnidadOro__c: 0.05 };
    const row = new MatrizDescuento({ ...keg, ...maximums });
    expect(compareWithMaximum(line(offer), agreed, row, 'O')).toBe(verdict);
    // Without a row there is no maximum to compare with, so the verdict is the same for every
    // offer in the table, even for the excessive ones.
    expect(compareWithMaximum(line(offer), agreed, undefined, 'O')).toBe('unknown');
  },
);
