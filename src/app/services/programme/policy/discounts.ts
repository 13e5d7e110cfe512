import type { MatrizDescuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { roundTo } from '../../utils/numbers';

/** Units in which a discount can be given, with their codes in the org. */
export const DiscountUnit = { EurosPerLitre: '1', Percent: '2', EurosPerUnit: '3' } as const;

export type Discount = 'bonificacion' | 'rappel' | 'AAEE';

/**
 * For each type of discount, the fields with its amount in euros per litre (1), in percent (2) and in euros
 * per unit (3).
 */
const amountFields: Record<Discount, Record<string, keyof PoliticaComercialSF>> = {
  bonificacion: {
    1: 'bonificacionEuroLitro',
    2: 'bonificacionPorcentaje',
    3: 'bonificacionEuroUnidad',
  },
  rappel: { 1: 'rappelEuroLitro', 2: 'rappelPorcentaje', 3: 'rappelEuroUnidad' },
  AAEE: { 1: 'AAEEeurolitro', 2: 'AAEEporcentaje', 3: 'AAEEeurounidad' },
};

/** For each type of discount, the field that says in which unit it was offered, such as percent. */
export const unitFields = {
  bonificacion: 'unidadesBonificacion',
  rappel: 'unidadesRappel',
  AAEE: 'unidadesAAEE',
} as const satisfies Record<Discount, keyof PoliticaComercialSF>;

/**
 * Returns all fields of a policy line that belong to one type of discount, such as the bonus. They have to be
 * copied together, because an amount means nothing without its unit, such as percent.
 */
export const fieldsOf = (discount: 'bonificacion' | 'rappel'): (keyof PoliticaComercialSF)[] => [
  discount,
  unitFields[discount],
  ...Object.values(amountFields[discount]),
];

/**
 * Returns the amount of a discount in the given unit, such as percent. Returns 0 if the policy line or the
 * amount is missing.
 */
export const amountIn = (
  line: PoliticaComercialSF | undefined,
  discount: Discount,
  unit: string | null,
): number => Number(line?.[amountFields[discount][unit ?? '']]) || 0;

/**
 * Sets a discount to the amount that the user has entered, such as 5 percent. The amounts of this discount in
 * other units, such as euros per litre, stay as they are.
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
 * Returns the amount of a discount in the given unit, such as percent. Returns undefined if the amount is
 * only known in another unit: if the user has offered 5 percent, the amount in euros is unknown until the org
 * has calculated it.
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
 * Returns the amounts of an offered discount in euros per litre, in percent and in euros per unit. If the
 * discount is the same as in `previousLine`, it keeps all three amounts. If the user has changed it, for
 * example to 5 percent, the amounts in euros are 0 until the org has calculated them.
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
 * Discounts on a product and their total, all in the same unit, such as percent. Undefined if an amount isn't
 * known in this unit.
 */
export type Discounts = Record<Discount | 'total', number | undefined>;

/**
 * Returns the discounts of a policy line in the given unit, such as percent. For an offer, pass the line that
 * it would replace as `replacedLine`. The offer keeps the discount from a special agreement (AAEE) of that
 * line.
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
 * Fields of the discount matrix that contain the maximum discounts. The first key is the medal of the point
 * of sale: O for gold, P for silver, B for bronze. The second key is the `DiscountUnit`. Percentages are
 * stored as fractions, such as 0.2 for 20 %.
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
 * Returns the maximum discount for points of sale with this medal, in the given unit, such as percent.
 * Returns undefined if the point of sale has no medal, or if the product has no row in the discount matrix.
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
