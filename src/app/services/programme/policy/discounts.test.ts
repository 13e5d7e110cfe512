/*
 * Checks how the discounts of a policy line are read in one of three units, how an entered amount
 * is stored, and how the maximum discount is found for a medal. Most cases compare an offer that
 * has amounts in some units only with an approved line that has them in all three. They show the
 * difference between a discount of 0 and one that is unknown in the requested unit.
 */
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

// The amounts are in the order bonus, rappel, AAEE and total, which is the order of the keys in
// the returned object. In floating-point arithmetic 0.1 + 0.2 + 0.01 is slightly more than 0.31,
// so the first case also needs the rounding of the total.
it.each([
  ['1', [0.1, 0.2, 0.01, 0.31]],
  ['2', [4, 8, 0.5, 12.5]],
  ['3', [5, 10, 0.6, 15.6]],
])(
  'The discounts on a product can be read in the unit with the code "%s" (1: euros per litre, 2: percent, 3: euros per unit)',
  (unit, amounts) => expect(Object.values(discountsOf(approved, unit))).toEqual(amounts),
);

it('An offer keeps the discount from a special agreement (AAEE) that the replaced policy line has', () => {
  // The offer's own AAEE of 3 has to be ignored: the total is 6 + 0 + 0.5 from the approved line,
  // so 6.5.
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
  // The bonus is unknown in euros per litre until the org has converted the offered percentage.
  ['1', [undefined, 0, 0.01, undefined]],
])(
  'For an offered bonus of 6 percent, the discounts in the unit with the code "%s" (1: euros per litre, 2: percent) are %j',
  (unit, amounts) => {
    // The rappel has no amount in any unit, so it counts as 0, whereas the bonus has one in
    // percent and is therefore unknown in other units.
    const offer = line({ bonificacionPorcentaje: 6 });
    expect(Object.values(discountsOf(offer, unit, approved))).toEqual(amounts);
  },
);

it('Setting a discount in euros per unit does not change its amounts in percent and in euros per litre', () => {
  const offer = line({ rappelPorcentaje: 8, rappelEuroLitro: 0.2 });
  setAmount(offer, 'rappel', '3', 1.5);
  expect(offer).toEqual(
    line({ rappel: 1.5, rappelEuroUnidad: 1.5, rappelPorcentaje: 8, rappelEuroLitro: 0.2 }),
  );
});

describe('Maximum discount', () => {
  // The bronze fields are left out, so the maximum for bronze is 0, while an empty medal gives
  // undefined because no field belongs to it.
  const row = new MatrizDescuento({
    Lum_fld_porcentajeoro__c: 0.125,
    Lum_fld_porcentajeplata__c: 0.07,
    Lum_fld_euroLitroPlata__c: 0.24,
    Lum_fld_euroUnidadPlata__c: 7.2,
  });

  it.each([
    ['O', '2', 12.5],
    // 100 * 0.07 isn't exactly 7 in floating-point arithmetic, so the result has to be rounded.
    ['P', '2', 7],
    ['P', '1', 0.24],
    ['P', '3', 7.2],
    ['B', '1', 0],
    ['', '1', undefined],
  ])(
    'for the medal "%s" (O: gold, P: silver, B: bronze) in the unit "%s" (1: euros per litre, 2: percent, 3: euros per unit) is %s',
    (medal, unit, expected) => expect(highestDiscount(row, medal, unit)).toBe(expected),
  );

  it('is unknown for a product that is missing in the discount matrix', () =>
    expect(highestDiscount(undefined, 'O', '1')).toBeUndefined());
});
