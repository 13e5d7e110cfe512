import type { MatrizDescuento } from '../../models/discount';
import type { PoliticaComercialSF } from '../../models/policy';
import { rounded } from '../utils/numbers';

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

/** What a customer is granted, all in one unit. */
export type Discounts = Record<Discount | 'total', number>;

/** Those of a line. What is being negotiated has the AAEE of the line that it is to replace. */
export function discountsOf(line: PoliticaComercialSF, unit: string, replaced = line): Discounts {
  const bonificacion = amountIn(line, 'bonificacion', unit);
  const rappel = amountIn(line, 'rappel', unit);
  const AAEE = amountIn(replaced, 'AAEE', unit);
  return { bonificacion, rappel, AAEE, total: rounded(bonificacion + rappel + AAEE, 4) };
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
