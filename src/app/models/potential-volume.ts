import { numberOrEmpty, recordOf, text } from './record';

/** Volume of a material that a point of sale could buy. */
export class VolumenPotencial extends recordOf({
  Id: text,
  /** ID of the material: the format of the brewer's own products, or the brand of a competitor. */
  KX_fld_jm__c: text,
  /** ID of a competitor's format. */
  KX_fld_jm2__c: text,
  KX_fld_pdv__c: text,
  /** Type: 1 is parallel trade, 2 is billed by the distributor, 3 is a competitor's product. */
  KX_fld_tipo__c: text,
  /** Litres per year. */
  KX_fld_volumen__c: numberOrEmpty,
  RecordTypeId: text,
}) {}

/** Whether the volume is for one of the brewer's own products. */
export const isOwnProduct = ({ KX_fld_tipo__c }: Pick<VolumenPotencial, 'KX_fld_tipo__c'>) =>
  ['1', '2'].includes(KX_fld_tipo__c);

/** A line of the sales report: the billed volume of a material. */
export interface InformeVentas {
  /** Volume of one year, in hectolitres. */
  KX_fld_acVolumenVenta__c?: number | null;
  KX_fld_material__r?: { KX_fld_jmDescripcionMarca__r?: { Id?: string | null } | null } | null;
}
