import type { Descuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { productOfLine, type Product } from '../../../models/product';
import { amountsOf, DiscountUnit, setAmount } from '../../../services/programme/policy/discounts';
import {
  hasSameProductAndDistributor,
  isSameLine,
  isSameOffer,
  PolicyState,
} from '../../../services/programme/policy/policy-lines';
import { roundTo, formatDiscount } from '../../../services/utils/numbers';

type Line = PoliticaComercialSF;

/**
 * Exception to the commercial policy: a discount that was granted without a policy line, and a proposal for
 * this policy line.
 */
export interface Excepcion {
  discount: Descuento;
  /** Medal of the point of sale. Null if the point of sale has no medal, empty if the medal is unknown. */
  medal: string | null;
  /**
   * Proposed policy line, with the user's changes if there are any. Undefined while the product is unknown.
   */
  line?: Line;
  /** Whether the user has changed the proposed policy line. */
  isEdited: boolean;
}

/**
 * Month in which the discount of a new policy line starts: January. An existing policy line keeps its own
 * start month, unless the user has selected another month than January.
 */
const defaultStartMonth = '1';

export function proposalOf(discount: Descuento, product: Product): Line {
  const line = Object.assign(new PoliticaComercialSF(), {
    idDistribuidor: discount.Lum_fld_Distribuidor__r.Id,
    nombreDistribuidor: discount.Lum_fld_Distribuidor__r.Name,
    ...productOfLine(product),
    unidadesBonificacion: DiscountUnit.EurosPerUnit,
    mesInicioBonificacion: defaultStartMonth,
    dtoMaxSegmentoEuroLitro: `${discount.Lum_fld_DiscountLit__c}`,
    dtoMaxSegmentoPorcentaje: `${roundTo(100 * discount.Lum_fld_Discount__c, 2)}`,
    dtoMaxSegmentoEuroUnidad: `${discount.Lum_fld_DiscountUni__c}`,
  });
  setAmount(line, 'bonificacion', DiscountUnit.EurosPerUnit, discount.Lum_fld_DiscountUni__c);
  return line;
}

/**
 * States in which an exception to the commercial policy can change an existing policy line. Lines in other
 * states stay as they are.
 */
const changeableStates: string[] = [PolicyState.Approved, PolicyState.New, PolicyState.Pending];

/**
 * Returns the policy lines to send for an exception to the commercial policy. If the point of sale already
 * has lines for the product and the distributor, returns these lines with the changes. Otherwise, returns a
 * new line. Leaves out lines that need no change.
 */
export function linesToSend({ line }: Excepcion, orgLines: Line[], estado: string): Line[] {
  const matchingLines = orgLines.filter(
    (orgLine) =>
      hasSameProductAndDistributor(orgLine, line!) && changeableStates.includes(orgLine.estado),
  );
  const offeredAmounts = { ...amountsOf(line!, 'bonificacion'), ...amountsOf(line!, 'rappel') };
  if (!matchingLines.length) return [{ ...line!, ...offeredAmounts, estado }];
  return matchingLines
    .map((orgLine) => ({ ...orgLine, ...changesOf(line!, orgLine), estado }))
    .filter(
      (changedLine, index) =>
        !isSameLine(changedLine, matchingLines[index]) &&
        !isAlreadyApproved(matchingLines[index], changedLine),
    );
}

/**
 * Whether the org has already approved a policy line with the same discounts. If so, the line needs no second
 * approval.
 */
const isAlreadyApproved = (orgLine: Line, changedLine: Line) =>
  orgLine.estado === PolicyState.Approved && isSameOffer(orgLine, changedLine);

/**
 * Returns the changes that an exception to the commercial policy makes to an existing policy line: the
 * discount, and other fields only if the user has set them.
 */
function changesOf(line: Line, orgLine: Line): Partial<Line> {
  const { bonificacion, unidadesBonificacion, rappel, unidadesRappel } = line;
  const { periodoRappel, mesInicioRappel, mesInicioBonificacion } = line;
  const isMonthSet = mesInicioBonificacion !== defaultStartMonth || !orgLine.mesInicioBonificacion;
  return {
    ...{ bonificacion, unidadesBonificacion, ...amountsOf(line, 'bonificacion') },
    ...(isMonthSet && { mesInicioBonificacion }),
    ...(rappel && { rappel, unidadesRappel, ...amountsOf(line, 'rappel') }),
    ...(periodoRappel && { periodoRappel }),
    ...(mesInicioRappel && { mesInicioRappel }),
    ...(line.volumenEstimado && { volumenEstimado: line.volumenEstimado }),
    ...(line.condicionado && { condicionado: true }),
  };
}

/**
 * Returns the name of an exception to the commercial policy for messages: its point of sale and its product.
 */
export function nameOf({ discount, line }: Pick<Excepcion, 'discount' | 'line'>): string {
  const { KX_fld_id__c, Name } = discount.Lum_fld_Pdv__r;
  const product = line?.descripcionProducto ?? discount.Lum_fld_ProductoId__c;
  return [KX_fld_id__c, Name, product && `(${product})`].filter(Boolean).join(' ');
}

const amountFields: Record<string, Record<'granted' | 'transmitted', keyof Descuento>> = {
  [DiscountUnit.EurosPerLitre]: {
    granted: 'Lum_fld_DiscountLit__c',
    transmitted: 'Lum_fld_MaxDiscountLit__c',
  },
  [DiscountUnit.Percent]: {
    granted: 'Lum_fld_Discount__c',
    transmitted: 'Lum_fld_MaxDiscount__c',
  },
  [DiscountUnit.EurosPerUnit]: {
    granted: 'Lum_fld_DiscountUni__c',
    transmitted: 'Lum_fld_MaxDiscountUni__c',
  },
};

/**
 * Returns the discounts for the table columns "Matriz" and "Transmitido" in the given unit, such as percent.
 */
export function discountsIn(discount: Descuento, unit: string): string[] {
  const { granted, transmitted } = amountFields[unit];
  const factor = unit === DiscountUnit.Percent ? 100 : 1;
  return [granted, transmitted].map((field) => formatDiscount(factor * Number(discount[field])));
}
