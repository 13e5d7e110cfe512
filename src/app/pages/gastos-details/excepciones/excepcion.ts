import type { Descuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { productOfLine, type Product } from '../../../models/product';
import { amountsOf, DiscountUnit, setAmount } from '../../../services/programme/policy/discounts';
import {
  isSameLine,
  isSameOffer,
  PolicyState,
} from '../../../services/programme/policy/policy-lines';
import { rounded, writeDiscount } from '../../../services/utils/numbers';

type Line = PoliticaComercialSF;

/** A discount of the programme, and the policy line that is to be made of it. */
export interface Excepcion {
  discount: Descuento;
  /** That of the point of sale: null where it has none, empty where nobody knows it. */
  medal: string | null;
  /** Nothing while its product is not known. */
  line?: Line;
  /** The user has changed the line. */
  isEdited: boolean;
}

/** A line that exists already keeps its own month, unless the user sets another than this. */
const january = '1';

export function proposalOf(discount: Descuento, product: Product): Line {
  const line = Object.assign(new PoliticaComercialSF(), {
    idDistribuidor: discount.Lum_fld_Distribuidor__r.Id,
    nombreDistribuidor: discount.Lum_fld_Distribuidor__r.Name,
    ...productOfLine(product),
    unidadesBonificacion: DiscountUnit.EurosPerUnit,
    mesInicioBonificacion: january,
    dtoMaxSegmentoEuroLitro: `${discount.Lum_fld_DiscountLit__c}`,
    dtoMaxSegmentoPorcentaje: `${rounded(100 * discount.Lum_fld_Discount__c, 2)}`,
    dtoMaxSegmentoEuroUnidad: `${discount.Lum_fld_DiscountUni__c}`,
  });
  setAmount(line, 'bonificacion', DiscountUnit.EurosPerUnit, discount.Lum_fld_DiscountUni__c);
  return line;
}

/** The others are left as they are. */
const changeable: string[] = [PolicyState.Approved, PolicyState.New, PolicyState.Pending];

/**
 * The lines of a point of sale that an exception changes, as they are to be, or a new one. What is so already is left
 * out.
 */
export function linesOf({ line }: Excepcion, held: Line[], estado: string): Line[] {
  const own = held.filter(
    (one) =>
      one.codigoProducto === line!.codigoProducto &&
      one.idDistribuidor === line!.idDistribuidor &&
      changeable.includes(one.estado),
  );
  const offered = { ...amountsOf(line!, 'bonificacion'), ...amountsOf(line!, 'rappel') };
  if (!own.length) return [{ ...line!, ...offered, estado }];
  return own
    .map((one) => ({ ...one, ...changesOf(line!, one), estado }))
    .filter((changed, at) => !isSameLine(changed, own[at]) && !isAgreed(own[at], changed));
}

/** Once it is approved, the same is not asked for again. */
const isAgreed = (held: Line, changed: Line) =>
  held.estado === PolicyState.Approved && isSameOffer(held, changed);

/** What a line that exists already takes of a proposal: the discount, and what the user has set beside it. */
function changesOf(line: Line, held: Line): Partial<Line> {
  const { bonificacion, unidadesBonificacion, rappel, unidadesRappel } = line;
  const { periodoRappel, mesInicioRappel, mesInicioBonificacion } = line;
  const isMonthSet = mesInicioBonificacion !== january || !held.mesInicioBonificacion;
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

/** How the user knows it. */
export function nameOf({ discount, line }: Pick<Excepcion, 'discount' | 'line'>): string {
  const { KX_fld_id__c, Name } = discount.Lum_fld_Pdv__r;
  const product = line?.descripcionProducto ?? discount.Lum_fld_ProductoId__c;
  return `${KX_fld_id__c} ${Name}` + (product && ` (${product})`);
}

const amounts: Record<string, Record<'granted' | 'transmitted', keyof Descuento>> = {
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

/** What the matrix grants, and what was transmitted. */
export function discountsIn(discount: Descuento, unit: string): string[] {
  const { granted, transmitted } = amounts[unit];
  const factor = unit === DiscountUnit.Percent ? 100 : 1;
  return [granted, transmitted].map((field) => writeDiscount(factor * Number(discount[field])));
}
