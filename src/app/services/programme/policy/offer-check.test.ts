import { MatrizDescuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { obstacleOf, verdictOn } from './offer-check';

const line = (values: Partial<PoliticaComercialSF>) =>
  Object.assign(new PoliticaComercialSF(), {
    ...{ idProducto: 'A', idDistribuidor: '1', envaseProducto: 'Barril' },
    ...{ unidadesBonificacion: '2', unidadesRappel: '2', unidadesAAEE: '2' },
    ...values,
  });
/** 50 litres for 100 euros, of which a gold customer saves a fifth. */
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

const tooMuch = 'No puede superar el 100% de descuento';
const aboveMatrix = expect.stringContaining('"Resolve"') as string;
const resolve = { Lum_fld_prioridadEstrategica__c: '3' };

it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], string | undefined]>([
  ['nothing at all', {}, {}, undefined],
  [
    'a rappel without its months',
    { rappel: 2, mesInicioRappel: '1' },
    { counterpart: { estado: '1' } },
    'Debe introducir mes efecto y preiodicidad del rappel',
  ],
  [
    'a bonus without its month',
    { bonificacion: 2 },
    { counterpart: { estado: '6' } },
    'Debe introducir mes efecto bonificación ',
  ],
  [
    'both with their months',
    { ...months, rappel: 2, bonificacion: 2 },
    { counterpart: { estado: '1' } },
    undefined,
  ],
  ['no months in place of a rejected line', { rappel: 2, bonificacion: 2 }, {}, undefined],
  ['a product without a row', {}, { row: null }, expect.stringContaining('no tiene matriz')],
])('an offer of %s', (_, offer, circumstances, message) =>
  expect(check(offer, circumstances)).toEqual(message),
);

it.each<[string, Partial<PoliticaComercialSF>, Parameters<typeof check>[1], boolean]>([
  [
    'just all, with the AAEE that is agreed',
    { bonificacionPorcentaje: 99 },
    { counterpart: { AAEEporcentaje: 1 } },
    false,
  ],
  [
    'more, with the AAEE that is agreed',
    { bonificacionPorcentaje: 99.5 },
    { counterpart: { AAEEporcentaje: 1 } },
    true,
  ],
  ['two euros a litre', { bonificacionEuroLitro: 2, unidadesBonificacion: '1' }, {}, false],
  [
    'less than a cent a keg more',
    { bonificacionEuroLitro: 2.00005, unidadesBonificacion: '1' },
    {},
    false,
  ],
  ['a cent a litre more', { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' }, {}, true],
  [
    'that, of a higher tariff',
    { bonificacionEuroLitro: 2.01, unidadesBonificacion: '1' },
    { row: { Lum_fld_sobretarifa__c: 120 } },
    false,
  ],
  [
    'half a euro a unit without a tariff',
    { rappelEuroUnidad: 0.5, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
  [
    'two euros a unit without a tariff',
    { rappelEuroUnidad: 2, unidadesRappel: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    true,
  ],
  [
    'nothing, emptied, without a tariff',
    { bonificacionEuroUnidad: null as never, unidadesBonificacion: '3' },
    { row: { Lum_fld_tarifa__c: 0 } },
    false,
  ],
])('%s is too much: %s', (_, offer, circumstances, isRefused) =>
  expect(check(offer, circumstances)).toBe(isRefused ? tooMuch : undefined),
);

it.each([
  ['a bar', { establishment: '1' }, 5, "El PDV debe ser 'Alimentación Moderna/Mayorista'"],
  ['a wholesaler', { establishment: '8' }, 40, undefined],
  ['a wholesaler, above the price', { establishment: '8' }, 40.5, tooMuch],
  ['a wholesaler, without a row', { establishment: '8', row: null }, 1, tooMuch],
])('cans for %s', (_, circumstances, euros, message) =>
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
  [20.5, {}, aboveMatrix],
  [25, { counterpart: { bonificacionPorcentaje: 25 } }, aboveMatrix],
  [25, { counterpart: { bonificacionPorcentaje: 26 } }, undefined],
  [1, { medal: '' }, aboveMatrix],
  [25, { row: {} }, undefined],
])('%s %% on a product that is only sold within the matrix: %o', (percent, more, message) =>
  expect(check({ bonificacionPorcentaje: percent }, { row: resolve, ...more })).toEqual(message),
);

it('the last row of a product counts, but any can keep it within the matrix', () => {
  const matrix = [{ ...resolve, Lum_fld_porcentajeoro__c: 0.5 }, {}].map(
    (row) => new MatrizDescuento({ ...keg, ...row }),
  );
  const circumstances = { matrix, medal: 'O', establishment: '1' };
  expect(obstacleOf(line({ bonificacionPorcentaje: 20 }), circumstances)).toBeUndefined();
  expect(obstacleOf(line({ bonificacionPorcentaje: 21 }), circumstances)?.[1]).toEqual(aboveMatrix);
});

it.each<[string, Partial<PoliticaComercialSF>, string]>([
  ['just the maximum in percent', { bonificacion: 19, bonificacionPorcentaje: 19 }, 'within'],
  ['more in percent', { bonificacion: 19.01, bonificacionPorcentaje: 19.01 }, 'above'],
  // 20 % are 0.4 euros a litre, but the matrix says 0.39.
  [
    'more in euros a litre',
    { bonificacion: 0.38, bonificacionEuroLitro: 0.38, unidadesBonificacion: '1' },
    'above',
  ],
  [
    'the maximum in two units',
    {
      ...{ bonificacion: 9, bonificacionPorcentaje: 9 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'within',
  ],
  [
    'more in two units',
    {
      ...{ bonificacion: 9.5, bonificacionPorcentaje: 9.5 },
      ...{ rappel: 0.2, rappelEuroLitro: 0.2, unidadesRappel: '1' },
    },
    'above',
  ],
])('%s, with the AAEE that is agreed, is judged by what was offered', (_, offer, verdict) => {
  const agreed = line({ AAEEporcentaje: 1, AAEEeurolitro: 0.02 });
  const row = new MatrizDescuento({ ...keg, Lum_fld_euroLitroOro__c: 0.39 });
  expect(verdictOn(line(offer), agreed, row, 'O')).toBe(verdict);
  expect(verdictOn(line(offer), agreed, undefined, 'O')).toBe('unknown');
});
