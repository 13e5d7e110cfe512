import { numberOrEmpty, recordOf, text } from './record';

/** Volume of a product that a point of sale could buy in a year. */
export class VolumenPotencial extends recordOf({
  Id: text,
  /**
   * ID of a node in the tree of products: the pack format of an own product, or the brand of a competitor's
   * product.
   */
  KX_fld_jm__c: text,
  /** ID of the pack format, for a competitor's product. */
  KX_fld_jm2__c: text,
  KX_fld_pdv__c: text,
  /**
   * Source of the volume: 1 is parallel trade, 2 is billed by the distributor, 3 is a competitor's product.
   */
  KX_fld_tipo__c: text,
  /** Litres per year. */
  KX_fld_volumen__c: numberOrEmpty,
  RecordTypeId: text,
}) {}

/** Whether the volume is for one of the brewer's own products. */
export const isOwnProduct = ({ KX_fld_tipo__c }: Pick<VolumenPotencial, 'KX_fld_tipo__c'>) =>
  ['1', '2'].includes(KX_fld_tipo__c);

/** A line of the sales report: the volume of a product that was billed to a point of sale. */
export interface InformeVentas {
  /** Volume billed in one year, in hectolitres. */
  KX_fld_acVolumenVenta__c?: number | null;
  KX_fld_material__r?: { KX_fld_jmDescripcionMarca__r?: { Id?: string | null } | null } | null;
}
