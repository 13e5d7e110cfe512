import type { MatrizDescuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { rounded } from '../../utils/numbers';

/** Units of a discount, as the org codes them. */
export const DiscountUnit = { EurosPerLitre: '1', Percent: '2', EurosPerUnit: '3' } as const;

export type Discount = 'bonificacion' | 'rappel' | 'AAEE';

/** A line holds each discount in every unit. */
const fields: Record<Discount, Record<string, keyof PoliticaComercialSF>> = {
  bonificacion: {
    1: 'bonificacionEuroLitro',
    2: 'bonificacionPorcentaje',
    3: 'bonificacionEuroUnidad',
  },
  rappel: { 1: 'rappelEuroLitro', 2: 'rappelPorcentaje', 3: 'rappelEuroUnidad' },
  AAEE: { 1: 'AAEEeurolitro', 2: 'AAEEporcentaje', 3: 'AAEEeurounidad' },
};

/** Where a line says in which unit a discount was offered. */
export const unitFields = {
  bonificacion: 'unidadesBonificacion',
  rappel: 'unidadesRappel',
  AAEE: 'unidadesAAEE',
} as const satisfies Record<Discount, keyof PoliticaComercialSF>;

/** All that a line holds of a discount. An amount means nothing without its unit. */
export const fieldsOf = (discount: 'bonificacion' | 'rappel'): (keyof PoliticaComercialSF)[] => [
  discount,
  unitFields[discount],
  ...Object.values(fields[discount]),
];

/** 0 where there is no line, or nothing in it. */
export const amountIn = (
  line: PoliticaComercialSF | undefined,
  discount: Discount,
  unit: string | null,
): number => Number(line?.[fields[discount][unit ?? '']]) || 0;

/** The amount that the user has set; the other units keep theirs, and nothing is converted. */
export function setAmount(
  line: PoliticaComercialSF,
  discount: 'bonificacion' | 'rappel',
  unit: string,
  amount: number,
): void {
  Object.assign(line, { [discount]: amount, [fields[discount][unit]]: amount });
}

/** Nothing where it is known in other units alone, as an offer is before the org has worked it out. */
function knownIn(line: PoliticaComercialSF, discount: Discount, unit: string): number | undefined {
  const isGranted = Object.keys(fields[discount]).some((one) => amountIn(line, discount, one));
  return amountIn(line, discount, unit) || (isGranted ? undefined : 0);
}

/**
 * The amounts of a discount that is offered in place of a line's. Only one that has not changed is known in every
 * unit: the others are left to the org.
 */
export function amountsOf(
  offer: PoliticaComercialSF,
  discount: 'bonificacion' | 'rappel',
  before?: PoliticaComercialSF,
): Partial<PoliticaComercialSF> {
  const own = offer[unitFields[discount]] || DiscountUnit.EurosPerLitre;
  const amount = offer[discount];
  const isSame = !!before && knownIn(before, discount, own) === amount;
  const amounts = Object.entries(fields[discount]).map(([unit, field]) => [
    field,
    isSame ? before[field] : unit === own ? amount : 0,
  ]);
  return Object.fromEntries(amounts) as Partial<PoliticaComercialSF>;
}

/** What a customer is granted, all in one unit, as far as it is known there. */
export type Discounts = Record<Discount | 'total', number | undefined>;

/** Those of a line. What is being negotiated has the AAEE of the line that it is to replace. */
export function discountsOf(line: PoliticaComercialSF, unit: string, replaced = line): Discounts {
  const bonificacion = knownIn(line, 'bonificacion', unit);
  const rappel = knownIn(line, 'rappel', unit);
  const AAEE = knownIn(replaced, 'AAEE', unit);
  const isKnown = bonificacion !== undefined && rappel !== undefined && AAEE !== undefined;
  const total = isKnown ? rounded(bonificacion + rappel + AAEE, 4) : undefined;
  return { bonificacion, rappel, AAEE, total };
}

/** By the medal of a point of sale, its highest discounts. Percentages are fractions. */
const highest: Record<string, Record<string, keyof MatrizDescuento>> = {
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

/** The highest discount in that unit. There is none for a product without a row, or without a medal. */
export function highestDiscount(
  row: MatrizDescuento | undefined,
  medal: string,
  unit: string,
): number | undefined {
  const field = highest[medal]?.[unit];
  if (!row || !field) return undefined;
  const amount = Number(row[field]) || 0;
  return unit === DiscountUnit.Percent ? rounded(100 * amount, 2) : amount;
}
