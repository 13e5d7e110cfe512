import { numberOrEmpty, recordOf, text } from './record';

/** How much of a material a point of sale could take. */
export class VolumenPotencial extends recordOf({
  Id: text,
  /** The material: for an own one its format, for a competitor its brand. */
  KX_fld_jm__c: text,
  /** A competitor's format. */
  KX_fld_jm2__c: text,
  KX_fld_pdv__c: text,
  /** 1 parallel, 2 billed by the distributor, 3 competition. */
  KX_fld_tipo__c: text,
  /** Litres a year. */
  KX_fld_volumen__c: numberOrEmpty,
  RecordTypeId: text,
}) {}

/** Whether it is one of the brewer's own products. */
export const isOwn = ({ KX_fld_tipo__c }: Pick<VolumenPotencial, 'KX_fld_tipo__c'>) =>
  ['1', '2'].includes(KX_fld_tipo__c);

/** A line of the sales report: what was billed of a material. */
export interface InformeVentas {
  /** Hundreds of litres in a year. */
  KX_fld_acVolumenVenta__c?: number | null;
  KX_fld_material__r?: { KX_fld_jmDescripcionMarca__r?: { Id?: string | null } | null } | null;
}
