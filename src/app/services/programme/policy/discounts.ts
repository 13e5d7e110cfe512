import type { MatrizDescuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { roundTo } from '../../utils/numbers';

/** Units of a discount, with their codes in the org. */
export const DiscountUnit = { EurosPerLitre: '1', Percent: '2', EurosPerUnit: '3' } as const;

export type Discount = 'bonificacion' | 'rappel' | 'AAEE';

/** Fields of a policy line that contain the amount of each type of discount, by the code of the unit. */
const amountFields: Record<Discount, Record<string, keyof PoliticaComercialSF>> = {
  bonificacion: {
    1: 'bonificacionEuroLitro',
    2: 'bonificacionPorcentaje',
    3: 'bonificacionEuroUnidad',
  },
  rappel: { 1: 'rappelEuroLitro', 2: 'rappelPorcentaje', 3: 'rappelEuroUnidad' },
  AAEE: { 1: 'AAEEeurolitro', 2: 'AAEEporcentaje', 3: 'AAEEeurounidad' },
};

/** Fields of a policy line that contain the unit in which each type of discount was offered. */
export const unitFields = {
  bonificacion: 'unidadesBonificacion',
  rappel: 'unidadesRappel',
  AAEE: 'unidadesAAEE',
} as const satisfies Record<Discount, keyof PoliticaComercialSF>;

/**
 * Returns all fields of a policy line that belong to a discount. They have to be copied together, because an
 * amount means nothing without its unit.
 */
export const fieldsOf = (discount: 'bonificacion' | 'rappel'): (keyof PoliticaComercialSF)[] => [
  discount,
  unitFields[discount],
  ...Object.values(amountFields[discount]),
];

/** Returns the amount of a discount in the given unit, or 0 if the line or the amount is missing. */
export const amountIn = (
  line: PoliticaComercialSF | undefined,
  discount: Discount,
  unit: string | null,
): number => Number(line?.[amountFields[discount][unit ?? '']]) || 0;

/**
 * Sets a discount to the amount that the user has entered in this unit. Its amounts in other units stay as
 * they are.
 */
export function setAmount(
  line: PoliticaComercialSF,
  discount: 'bonificacion' | 'rappel',
  unit: string,
  amount: number,
): void {
  Object.assign(line, { [discount]: amount, [amountFields[discount][unit]]: amount });
}

/**
 * Returns the amount of a discount in the given unit, or undefined if the discount only has amounts in other
 * units. This is the case for a new offer, until the org has converted its amounts.
 */
function amountIfKnown(
  line: PoliticaComercialSF,
  discount: Discount,
  unit: string,
): number | undefined {
  const hasAmount = Object.keys(amountFields[discount]).some((otherUnit) =>
    amountIn(line, discount, otherUnit),
  );
  return amountIn(line, discount, unit) || (hasAmount ? undefined : 0);
}

/**
 * Returns the amounts of an offered discount in all units. If the discount is the same as in `previousLine`,
 * it keeps all its amounts. Otherwise, it only has an amount in the offered unit, until the org has
 * calculated the others.
 */
export function amountsOf(
  offer: PoliticaComercialSF,
  discount: 'bonificacion' | 'rappel',
  previousLine?: PoliticaComercialSF,
): Partial<PoliticaComercialSF> {
  const offeredUnit = offer[unitFields[discount]] || DiscountUnit.EurosPerLitre;
  const amount = offer[discount];
  const isUnchanged =
    !!previousLine && amountIfKnown(previousLine, discount, offeredUnit) === amount;
  const amounts = Object.entries(amountFields[discount]).map(([unit, field]) => [
    field,
    isUnchanged ? previousLine[field] : unit === offeredUnit ? amount : 0,
  ]);
  return Object.fromEntries(amounts) as Partial<PoliticaComercialSF>;
}

/**
 * Discounts of a policy line in one unit, and their total. Undefined if the amount isn't known in this unit.
 */
export type Discounts = Record<Discount | 'total', number | undefined>;

/**
 * Returns the discounts of a policy line in one unit. For an offer, pass the line that it would replace as
 * `replacedLine`, because the discount of type AAEE comes from there.
 */
export function discountsOf(
  line: PoliticaComercialSF,
  unit: string,
  replacedLine = line,
): Discounts {
  const bonificacion = amountIfKnown(line, 'bonificacion', unit);
  const rappel = amountIfKnown(line, 'rappel', unit);
  const AAEE = amountIfKnown(replacedLine, 'AAEE', unit);
  const areAllKnown = bonificacion !== undefined && rappel !== undefined && AAEE !== undefined;
  const total = areAllKnown ? roundTo(bonificacion + rappel + AAEE, 4) : undefined;
  return { bonificacion, rappel, AAEE, total };
}

/**
 * Fields of the discount matrix with the maximum discounts, by the codes of medal and unit. Percentages are
 * stored as fractions.
 */
const maxDiscountFields: Record<string, Record<string, keyof MatrizDescuento>> = {
  O: {
    1: 'Lum_fld_euroLitroOro__c',
    2: 'Lum_fld_porcentajeoro__c',
    3: 'Lum_fld_euroUnidadOro__c',
  },
  P: {
    1: 'Lum_fld_euroLitroPlata__c',
    2: 'Lum_fld_porcentajeplata__c',
    3: 'Lum_fld_euroUnidadPlata__c',
  },
  B: {
    1: 'Lum_fld_euroLitroBronce__c',
    2: 'Lum_fld_porcentajebronce__c',
    3: 'Lum_fld_euroUnidadBronce__c',
  },
};

/**
 * Returns the maximum discount in the given unit. Undefined if the point of sale has no medal, or if the
 * product has no row in the discount matrix.
 */
export function highestDiscount(
  row: MatrizDescuento | undefined,
  medal: string,
  unit: string,
): number | undefined {
  const field = maxDiscountFields[medal]?.[unit];
  if (!row || !field) return undefined;
  const amount = Number(row[field]) || 0;
  return unit === DiscountUnit.Percent ? roundTo(100 * amount, 2) : amount;
}
