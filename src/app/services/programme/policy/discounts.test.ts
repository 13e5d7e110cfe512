import { MatrizDescuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { discountsOf, highestDiscount, setAmount } from './discounts';

const line = (values: Partial<PoliticaComercialSF>) =>
  Object.assign(new PoliticaComercialSF(), values);

const approved = line({
  ...{ bonificacionEuroLitro: 0.1, bonificacionPorcentaje: 4, bonificacionEuroUnidad: 5 },
  ...{ rappelEuroLitro: 0.2, rappelPorcentaje: 8, rappelEuroUnidad: 10 },
  ...{ AAEEeurolitro: 0.01, AAEEporcentaje: 0.5, AAEEeurounidad: 0.6 },
});

it.each([
  ['1', [0.1, 0.2, 0.01, 0.31]],
  ['2', [4, 8, 0.5, 12.5]],
  ['3', [5, 10, 0.6, 15.6]],
])('A policy line has its discounts in unit "%s"', (unit, amounts) =>
  expect(Object.values(discountsOf(approved, unit))).toEqual(amounts),
);

it('An offer has the AAEE of the policy line that it would replace', () => {
  const offer = line({ bonificacionPorcentaje: 6, AAEEporcentaje: 3 });
  expect(discountsOf(offer, '2', approved)).toEqual({
    bonificacion: 6,
    rappel: 0,
    AAEE: 0.5,
    total: 6.5,
  });
});

it.each([
  ['2', [6, 0, 0.5, 6.5]],
  // The org hasn't converted the offered amount to this unit yet.
  ['1', [undefined, 0, 0.01, undefined]],
])('An offer made in percent has these discounts in unit "%s": %j', (unit, amounts) => {
  const offer = line({ bonificacionPorcentaje: 6 });
  expect(Object.values(discountsOf(offer, unit, approved))).toEqual(amounts);
});

it('Setting the amount of a discount does not change it in other units', () => {
  const offer = line({ rappelPorcentaje: 8, rappelEuroLitro: 0.2 });
  setAmount(offer, 'rappel', '3', 1.5);
  expect(offer).toEqual(
    line({ rappel: 1.5, rappelEuroUnidad: 1.5, rappelPorcentaje: 8, rappelEuroLitro: 0.2 }),
  );
});

describe('Maximum discount', () => {
  const row = new MatrizDescuento({
    Lum_fld_porcentajeoro__c: 0.125,
    Lum_fld_porcentajeplata__c: 0.07,
    Lum_fld_euroLitroPlata__c: 0.24,
    Lum_fld_euroUnidadPlata__c: 7.2,
  });

  it.each([
    ['O', '2', 12.5],
    // 100 * 0.07 isn't exactly 7 in floating-point arithmetic.
    ['P', '2', 7],
    ['P', '1', 0.24],
    ['P', '3', 7.2],
    ['B', '1', 0],
    ['', '1', undefined],
  ])('for medal "%s" in unit "%s" is %s', (medal, unit, expected) =>
    expect(highestDiscount(row, medal, unit)).toBe(expected),
  );

  it('is unknown for a product that is missing in the matrix', () =>
    expect(highestDiscount(undefined, 'O', '1')).toBeUndefined());
});
