import type { Descuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { productOfLine, type Product } from '../../../models/product';
import type { Row } from '../../../models/record';
import { DiscountUnit, setAmount } from '../../../services/policy/discounts';
import { germanNumber3 } from '../../../services/utils/numbers';

/** A discount of the programme, and the policy line that is to be made of it. */
export interface Excepcion {
  discount: Descuento;
  /** That of the point of sale: null where it has none, empty where nobody knows it. */
  medal: string | null;
  /** Nothing while its product is not known. */
  line?: PoliticaComercialSF;
  /** The user has changed the line. */
  isEdited: boolean;
}

/** A line that exists already keeps its own month, unless the user sets another than this. */
const january = '1';

export function proposalOf(discount: Descuento, product: Product): PoliticaComercialSF {
  const line = Object.assign(new PoliticaComercialSF(), {
    idDistribuidor: discount.Lum_fld_Distribuidor__r.Id,
    nombreDistribuidor: discount.Lum_fld_Distribuidor__r.Name,
    ...productOfLine(product),
    unidadesBonificacion: DiscountUnit.EurosPerUnit,
    mesInicioBonificacion: january,
    dtoMaxSegmentoEuroLitro: `${discount.Lum_fld_DiscountLit__c}`,
    dtoMaxSegmentoPorcentaje: `${discount.Lum_fld_Discount__c}`,
    dtoMaxSegmentoEuroUnidad: `${discount.Lum_fld_DiscountUni__c}`,
  });
  setAmount(line, 'bonificacion', DiscountUnit.EurosPerUnit, discount.Lum_fld_DiscountUni__c);
  return line;
}

type Member = keyof PoliticaComercialSF;
/** Without its unit an amount means something else. */
const proposed: Member[] = ['bonificacion', 'unidadesBonificacion'];
const negotiated: Member[] = ['rappel', 'unidadesRappel', 'periodoRappel', 'mesInicioRappel'];

const fieldOf = (member: string) => `Lum_fld_${member}__c`;
/** All that an exception can change in a line of the org. */
export const changedFields = ['estado', ...proposed, ...negotiated, 'mesInicioBonificacion'].map(
  fieldOf,
);

/** What a line that exists already takes of an exception. */
export function changesOf({ line, isEdited }: Excepcion, estado: string): Row {
  const members = [...proposed];
  if (isEdited) members.push(...negotiated);
  if (line!.mesInicioBonificacion !== january) members.push('mesInicioBonificacion');
  const values = members.map((member) => [fieldOf(member), line![member] ?? '']);
  return { ...(Object.fromEntries(values) as Row), [fieldOf('estado')]: estado };
}

/** How the user knows it. */
export function nameOf({ discount, line }: Excepcion): string {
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
  return [granted, transmitted].map((field) => germanNumber3(factor * Number(discount[field])));
}
