import type { MatrizDescuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { roundTo } from '../../utils/numbers';
import { amountIn, DiscountUnit, highestDiscount, unitFields, type Discount } from './discounts';
import { PolicyState } from './policy-lines';

type Line = PoliticaComercialSF;

/**
 * Pack formats that are returned and refilled, such as kegs. Discounts on all other pack formats, such as
 * cans, are negotiated in euros per unit.
 */
const returnablePacks: (string | null)[] = ['Barril', 'Botella Hosteleria'];
export const isReturnable = ({ envaseProducto }: Line) => returnablePacks.includes(envaseProducto);

/**
 * Returns the unit in which a discount is offered, such as percent. The unit can be empty in the org. The
 * discount is then in euros per litre, or in euros per unit if the pack format isn't returnable.
 */
const unitOf = (line: Line, discount: 'bonificacion' | 'rappel'): string =>
  line[unitFields[discount]] ||
  (isReturnable(line) ? DiscountUnit.EurosPerLitre : DiscountUnit.EurosPerUnit);

const wholesaler = '8';
const resolvePriority = '3';

/** Returns the rows of the discount matrix for the product and distributor of a policy line. */
export const rowsOfProduct = (matrix: MatrizDescuento[], line: Line) =>
  matrix.filter(
    (row) =>
      row.Lum_fld_producto__c === line.idProducto &&
      row.Lum_fld_distribuidor__c === line.idDistribuidor,
  );

export const hasSurcharge = (rows: MatrizDescuento[]) =>
  rows.some(({ Lum_fld_sobretarifa__c }) => Lum_fld_sobretarifa__c > 0);

interface Circumstances {
  /** Policy line that the point of sale already has for the product. The offer is compared with it. */
  counterpart?: Line;
  matrix: MatrizDescuento[];
  medal: string;
  /** Code of the type of establishment, such as "8" for a wholesaler. */
  establishment: string;
}

/**
 * Returns the first reason why an offer isn't allowed: a title, a message and the fields that the user has to
 * fill in. Returns undefined if the offer is allowed.
 */
export function obstacleOf(
  offer: Line,
  { counterpart, matrix, medal, establishment }: Circumstances,
): [title: string, message: string, needed?: (keyof Line)[]] | undefined {
  const rows = rowsOfProduct(matrix, offer);
  const row = rows.at(-1);
  if (!isReturnable(offer) && establishment !== wholesaler)
    return ['Tipo Establecimiento', "El PDV debe ser 'Alimentación Moderna/Mayorista'"];

  const needsMonths =
    counterpart?.estado === PolicyState.Approved || counterpart?.estado === PolicyState.New;
  if (needsMonths && offer.rappel && !(offer.mesInicioRappel && offer.periodoRappel))
    return [
      'Campos obligatorios',
      'Debe introducir mes efecto y preiodicidad del rappel',
      ['mesInicioRappel', 'periodoRappel'],
    ];
  if (needsMonths && offer.bonificacion && !offer.mesInicioBonificacion)
    return [
      'Campos obligatorios',
      'Debe introducir mes efecto bonificación ',
      ['mesInicioBonificacion'],
    ];

  const totalPercent = (line?: Line) => percentOf(line, offer, counterpart, row);
  const isTooMuch = isReturnable(offer)
    ? totalPercent(offer) > 100
    : eurosOf(offer, row) > (row?.Lum_fld_PrecioFin__c ?? 0);
  if (isTooMuch) return ['Atención', 'No puede superar el 100% de descuento'];
  if (!row)
    return [
      'Atención',
      'El SKU no tiene matriz de descuento informada, por favor, contacte con su controller specialist',
    ];

  const isResolve = rows.some(
    (matrixRow) => matrixRow.Lum_fld_prioridadEstrategica__c === resolvePriority,
  );
  const isLowerThanCurrent = totalPercent(offer) < totalPercent(counterpart);
  if (
    isResolve &&
    !isLowerThanCurrent &&
    totalPercent(offer) > (highestDiscount(row, medal, DiscountUnit.Percent) ?? 0)
  )
    return [
      'Atención',
      'El material que está intentando renegociar está parametrizado como "Resolve", por lo que no admite negociación por encima de la matriz establecida.',
    ];
  return undefined;
}

/**
 * Compares the total discount of an offer with the maximum for the medal of the point of sale. The total
 * includes the discount from a special agreement (AAEE) in `currentLine`, because the offer doesn't change
 * it. If the user has offered one discount in percent and another one in euros, compares them in percent.
 */
export function compareWithMaximum(
  offer: Line,
  currentLine: Line,
  row: MatrizDescuento | undefined,
  medal: string,
): 'within' | 'above' | 'unknown' {
  const offeredDiscounts = (['bonificacion', 'rappel'] as const).filter(
    (discount) => offer[discount],
  );
  const units = new Set(offeredDiscounts.map((discount) => unitOf(offer, discount)));
  const [unit] = units.size === 1 ? units : [DiscountUnit.Percent];
  const maximum = highestDiscount(row, medal, unit);
  if (maximum === undefined) return 'unknown';
  const total =
    units.size > 1
      ? percentOf(offer, offer, currentLine, row)
      : roundTo(
          amountIn(offer, 'bonificacion', unit) +
            amountIn(offer, 'rappel', unit) +
            amountIn(currentLine, 'AAEE', unit),
          4,
        );
  return total > maximum ? 'above' : 'within';
}

/**
 * Returns the total discount of a policy line in percent of the price, including the discount from a special
 * agreement (AAEE) in `currentLine`. Reads each discount in the unit that `offer` uses for it, such as euros
 * per litre, so that the line can be compared with the offer. An agreement for which `offer` has no unit
 * counts as 0 %.
 */
const percentOf = (
  line: Line | undefined,
  offer: Line,
  currentLine?: Line,
  row?: MatrizDescuento,
) =>
  roundTo(
    inPercent(line, 'bonificacion', unitOf(offer, 'bonificacion'), row) +
      inPercent(line, 'rappel', unitOf(offer, 'rappel'), row) +
      inPercent(currentLine, 'AAEE', offer.unidadesAAEE ?? '', row),
    4,
  );

/**
 * Returns the total discount of an offer in euros per unit, such as a can, without the discount from a
 * special agreement (AAEE).
 */
const eurosOf = (offer: Line, row?: MatrizDescuento) =>
  roundTo(
    inEuros(offer, 'bonificacion', unitOf(offer, 'bonificacion'), row) +
      inEuros(offer, 'rappel', unitOf(offer, 'rappel'), row),
    4,
  );

type Conversion = (
  line: Line | undefined,
  discount: Discount,
  unit: string,
  row?: MatrizDescuento,
) => number;

const inPercent: Conversion = (line, discount, unit, row) =>
  unit === DiscountUnit.Percent
    ? amountIn(line, discount, unit)
    : (100 * inEuros(line, discount, unit, row)) / (tariffOf(row) || 1);

const inEuros: Conversion = (line, discount, unit, row) => {
  const amount = amountIn(line, discount, unit);
  if (unit === DiscountUnit.EurosPerUnit) return amount;
  const euros =
    unit === DiscountUnit.Percent
      ? (amount / 100) * tariffOf(row)
      : amount * (row?.Lum_fld_litros_unidad__c ?? 0);
  return roundTo(euros, 2);
};

/**
 * Returns the price of one unit of the product, such as a keg, in euros. A price with surcharge replaces the
 * normal price.
 */
const tariffOf = (row?: MatrizDescuento) =>
  row && hasSurcharge([row]) ? row.Lum_fld_sobretarifa__c : Number(row?.Lum_fld_tarifa__c ?? 0);
