import { MatrizDescuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { obstacleOf, compareWithMaximum } from './offer-check';

const line = (values: Partial<PoliticaComercialSF>) =>
  Object.assign(new PoliticaComercialSF(), {
    ...{ idProducto: 'A', idDistribuidor: '1', envaseProducto: 'Barril' },
    ...{ unidadesBonificacion: '2', unidadesRappel: '2', unidadesAAEE: '2' },
    ...values,
  });
/** A keg of 50 litres that costs 100 euros. Customers with a gold medal get up to 20 % off. */
const keg = {
  Lum_fld_producto__c: 'A',
  Lum_fld_distribuidor__c: '1',
  Lum_fld_litros_unidad__c: 50,
  Lum_fld_tarifa__c: 100,
  Lum_fld_PrecioFin__c: 80,
  Lum_fld_porcentajeoro__c: 0.2,
};
const months = { mesInicioBonificacion: '1', mesInicioRappel: '1', periodoRappel: '1' };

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
const aboveMatrixMessage = expect.stringContaining('"Resolve"') as string;
const resolveRow = { Lum_fld_prioridadEstrategica__c: '3' };

it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], string | undefined]>([
  ['accepts an offer without discounts', {}, {}, undefined],
  [
    'rejects a rappel without its months',
    { rappel: 2, mesInicioRappel: '1' },
    { counterpart: { estado: '1' } },
    'Debe introducir mes efecto y preiodicidad del rappel',
  ],
  [
    'rejects a bonus without its month',
    { bonificacion: 2 },
    { counterpart: { estado: '6' } },
    'Debe introducir mes efecto bonificación ',
  ],
  [
    'accepts a rappel and a bonus with their months',
    { ...months, rappel: 2, bonificacion: 2 },
    { counterpart: { estado: '1' } },
    undefined,
  ],
  [
    'accepts missing months if the current line was rejected',
    { rappel: 2, bonificacion: 2 },
    {},
    undefined,
  ],
  [
    'rejects a product that is missing in the matrix',
    {},
    { row: null },
    expect.stringContaining('no tiene matriz'),
  ],
])('Offer check %s', (_, offer, circumstances, message) =>
  expect(check(offer, circumstances)).toEqual(message),
);

it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], boolean]>([
  [
    'accepts exactly 100 % including the agreed AAEE',
    { bonificacionPorcentaje: 99 },
    { counterpart: { AAEEporcentaje: 1 } },
    false,
  ],
  [
    'rejects more than 100 % including the agreed AAEE',
    { bonificacionPorcentaje: 99.5 },
    { counterpart: { AAEEporcentaje: 1 } },
    true,
  ],
  [
    'accepts an amount per litre that equals the tariff',
    { bonificacionEuroLitro: 2, unidadesBonificacion: '1' },
    {},
    false,
  ],
  [
    'accepts less than a cent per keg above the tariff',
    { bonificacionEuroLitro: 2.00005, unidadesBonificacion: '1' },
    {},
    false,
  ],
  [
    'rejects a cent per litre above the tariff',
    { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' },
    {},
    true,
  ],
  [
    'accepts more than the tariff if a higher surcharge tariff applies',
    { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' },
    { row: { Lum_fld_sobretarifa__c: 120 } },
    false,
  ],
  [
    'accepts half a euro per unit if the product has no tariff',
    { rappelEuroUnidad: 0.5, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
  [
    'rejects two euros per unit if the product has no tariff',
    { rappelEuroUnidad: 2, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    true,
  ],
  [
    'accepts an emptied discount if the product has no tariff',
    { bonificacionEuroUnidad: null as never, unidadesBonificacion: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
])('Offer check %s', (_, offer, circumstances, isRefused) =>
  expect(check(offer, circumstances)).toBe(isRefused ? tooMuchMessage : undefined),
);

it.each([
  [
    'rejects cans for a bar',
    { establishment: '1' },
    5,
    "El PDV debe ser 'Alimentación Moderna/Mayorista'",
  ],
  [
    'accepts cans for a wholesaler with discounts up to their price',
    { establishment: '8' },
    40,
    undefined,
  ],
  [
    'rejects cans for a wholesaler with discounts above their price',
    { establishment: '8' },
    40.5,
    tooMuchMessage,
  ],
  [
    'rejects cans for a wholesaler if they are missing in the matrix',
    { establishment: '8', row: null },
    1,
    tooMuchMessage,
  ],
])('Offer check %s', (_, circumstances, euros, message) =>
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

it.each([
  [20, {}, undefined],
  [20.5, {}, aboveMatrixMessage],
  [25, { counterpart: { bonificacionPorcentaje: 25 } }, aboveMatrixMessage],
  [25, { counterpart: { bonificacionPorcentaje: 26 } }, undefined],
  [1, { medal: '' }, aboveMatrixMessage],
  [25, { row: {} }, undefined],
])(
  'Offer check of %s percent on a "Resolve" product, with the circumstances %o, returns %o',
  (percent, circumstances, message) =>
    expect(
      check({ bonificacionPorcentaje: percent }, { row: resolveRow, ...circumstances }),
    ).toEqual(message),
);

it('Offer check uses the last matrix row of a product, but applies the "Resolve" limit of any row', () => {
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
  // 20 % would be 0.4 euros per litre, but the matrix only allows 0.39.
  [
    '"above" for more than the maximum in euros per litre',
    { bonificacion: 0.38, bonificacionEuroLitro: 0.38, unidadesBonificacion: '1' },
    'above',
  ],
  [
    '"within" for exactly the maximum in two units',
    {
      ...{ bonificacion: 9, bonificacionPorcentaje: 9 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'within',
  ],
  [
    '"above" for more than the maximum in two units',
    {
      ...{ bonificacion: 9.5, bonificacionPorcentaje: 9.5 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'above',
  ],
])('The verdict on an offer, including the agreed AAEE, is %s', (_, offer, verdict) => {
  const agreed = line({ AAEEporcentaje: 1, AAEEeurolitro: 0.02 });
  const row = new MatrizDescuento({ ...keg, Lum_fld_euroLitroOro__c: 0.39 });
  expect(compareWithMaximum(line(offer), agreed, row, 'O')).toBe(verdict);
  expect(compareWithMaximum(line(offer), agreed, undefined, 'O')).toBe('unknown');
});
