import type { MatrizDescuento } from '../../models/discount';
import type { PoliticaComercialSF } from '../../models/policy';
import { rounded } from '../utils/numbers';
import { amountIn, DiscountUnit, highestDiscount, type Discount } from './discounts';
import { PolicyState } from './policy-lines';

/** Packs that the customer returns; all others are negotiated in euros per unit. */
const returned: (string | null)[] = ['Barril', 'Botella Hosteleria'];
export const isReturned = ({ envaseProducto }: PoliticaComercialSF) =>
  returned.includes(envaseProducto);

const wholesaler = '8';
const resolve = '3';

/** What is known of the product at its distributor. */
export const rowsOfProduct = (matrix: MatrizDescuento[], line: PoliticaComercialSF) =>
  matrix.filter(
    (row) =>
      row.Lum_fld_producto__c === line.idProducto &&
      row.Lum_fld_distribuidor__c === line.idDistribuidor,
  );

export const hasSurcharge = (rows: MatrizDescuento[]) =>
  rows.some(({ Lum_fld_sobretarifa__c }) => Lum_fld_sobretarifa__c > 0);

interface Circumstances {
  /** What the point of sale has until now. */
  counterpart?: PoliticaComercialSF;
  matrix: MatrizDescuento[];
  medal: string;
  /** `KX_fld_tipoEstablecimiento__c` of the point of sale. */
  establishment: string;
}

/** Why an offer cannot be made, as title and message. The first reason counts. */
export function obstacleOf(
  offer: PoliticaComercialSF,
  { counterpart, matrix, medal, establishment }: Circumstances,
): [title: string, message: string] | undefined {
  const rows = rowsOfProduct(matrix, offer);
  const row = rows.at(-1);
  if (!isReturned(offer) && establishment !== wholesaler)
    return ['Tipo Establecimiento', "El PDV debe ser 'Alimentación Moderna/Mayorista'"];

  const needsMonths =
    counterpart?.estado === PolicyState.Approved || counterpart?.estado === PolicyState.New;
  if (needsMonths && offer.rappel && !(offer.mesInicioRappel && offer.periodoRappel))
    return ['Campos obligatorios', 'Debe introducir mes efecto y preiodicidad del rappel'];
  if (needsMonths && offer.bonificacion && !offer.mesInicioBonificacion)
    return ['Campos obligatorios', 'Debe introducir mes efecto bonificación '];

  const total = (line?: PoliticaComercialSF) =>
    line ? percentOf(line, offer, counterpart, row) : 0;
  const isTooMuch = isReturned(offer)
    ? total(offer) > 100
    : eurosPerUnit(offer, row) > (row?.Lum_fld_PrecioFin__c ?? 0);
  if (isTooMuch) return ['Atención', 'No puede superar el 100% de descuento'];
  if (!row)
    return [
      'Atención',
      'El SKU no tiene matriz de descuento informada, por favor, contacte con su controller specialist',
    ];

  const isResolve = rows.some((one) => one.Lum_fld_prioridadEstrategica__c === resolve);
  const isLess = total(offer) < total(counterpart);
  if (
    isResolve &&
    !isLess &&
    total(offer) > (highestDiscount(row, medal, DiscountUnit.Percent) ?? 0)
  )
    return [
      'Atención',
      'El material que está intentando renegociar está parametrizado como "Resolve", por lo que no admite negociación por encima de la matriz establecida.',
    ];
  return undefined;
}

/** What an offer comes to in percent of the tariff, in its own units and with the AAEE that is agreed. */
function percentOf(
  line: PoliticaComercialSF,
  { unidadesBonificacion, unidadesRappel, unidadesAAEE }: PoliticaComercialSF,
  counterpart: PoliticaComercialSF | undefined,
  row?: MatrizDescuento,
): number {
  const percent = (
    from: PoliticaComercialSF | undefined,
    discount: Discount,
    unit: string | null,
  ) => (from && unit ? inPercent(amountIn(from, discount, unit), unit, row) : 0);
  return rounded(
    percent(line, 'bonificacion', unidadesBonificacion) +
      percent(line, 'rappel', unidadesRappel) +
      percent(counterpart, 'AAEE', unidadesAAEE),
    4,
  );
}

function inPercent(amount: number, unit: string, row?: MatrizDescuento): number {
  if (unit === DiscountUnit.Percent) return amount;
  const litres = row?.Lum_fld_litros_unidad__c ?? 0;
  const euros = unit === DiscountUnit.EurosPerLitre ? cents(amount * litres) : amount;
  return (100 * euros) / (tariffOf(row) || 1);
}

function eurosPerUnit(offer: PoliticaComercialSF, row?: MatrizDescuento): number {
  const euros = (discount: Discount, unit: string | null) => {
    const amount = unit ? amountIn(offer, discount, unit) : 0;
    if (unit === DiscountUnit.EurosPerUnit) return amount;
    return unit === DiscountUnit.Percent
      ? cents((amount / 100) * tariffOf(row))
      : cents(amount * (row?.Lum_fld_litros_unidad__c ?? 0));
  };
  return rounded(
    euros('bonificacion', offer.unidadesBonificacion) + euros('rappel', offer.unidadesRappel),
    4,
  );
}

/** In euros per unit. The surcharge takes its place. */
const tariffOf = (row?: MatrizDescuento) =>
  row && hasSurcharge([row]) ? row.Lum_fld_sobretarifa__c : Number(row?.Lum_fld_tarifa__c ?? 0);

const cents = (euros: number) => rounded(euros, 2);
