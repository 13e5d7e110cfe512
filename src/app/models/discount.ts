import { unchanged, flag, number, numberOrEmpty, recordOf, relation, text } from './record';

/** A discount that a distributor gave a point of sale on one product in one month. */
export class Descuento extends recordOf({
  Lum_fld_Pdv__r: relation('', 'OwnerId', 'Name', 'Lum_fld_opbLumaro__c', 'KX_fld_id__c'),
  Lum_fld_Distribuidor__r: relation('', 'Name', 'Id'),
  Id: text,
  Name: text,
  /** Discount that the discount matrix allows, as a fraction, such as 0.05 for 5 %. */
  Lum_fld_Discount__c: number,
  Lum_fld_Month__c: number,
  Lum_fld_Counter__c: text,
  Lum_fld_Descripcion__c: text,
  Lum_fld_Distribuidor__c: text,
  Lum_fld_FechaLiquidacion__c: text,
  Lum_fld_Id2__c: text,
  /** ID of the discount in SAP. Several discounts can have the same ID. */
  Lum_fld_IdSAP__c: text,
  /** The product's numeric code. */
  Lum_fld_ProductoId__c: text,
  Lum_fld_Year__c: number,
  Lum_fld_Pdv__c: text,
  /** Discount that the distributor has really given, as a fraction. */
  Lum_fld_MaxDiscount__c: number,
  Lum_fld_MaxDiscountLit__c: number,
  Lum_fld_MaxDiscountUni__c: number,
  Lum_fld_DiscountLit__c: number,
  Lum_fld_DiscountUni__c: number,
  /** Whether a line of the commercial policy was created from the discount. */
  Lum_fld_PoliticaCreada__c: flag,
}) {}

/**
 * Maximum discounts on one product that a distributor sells, for each medal of points of sale. Fields with
 * "porcentaje" in their name have a fraction of the price, fields with "euroLitro" euros per litre, and
 * fields with "euroUnidad" euros per item, such as a keg.
 */
export class MatrizDescuento extends recordOf({
  Lum_fld_producto__r: relation(
    '',
    'Id',
    'KX_fld_materialCodNum__c',
    'Name',
    'KX_fld_jmEnvase__c',
    'KX_fld_jmCapacidad__c',
  ),
  Id: text,
  Lum_fld_distribuidor__c: text,
  Lum_fld_porcentajeoro__c: unchanged<number>(),
  Lum_fld_porcentajeplata__c: unchanged<number>(),
  Lum_fld_porcentajebronce__c: unchanged<number>(),
  Lum_fld_euroLitroOro__c: unchanged<number>(),
  Lum_fld_euroLitroPlata__c: unchanged<number>(),
  Lum_fld_euroUnidadBronce__c: unchanged<number>(),
  Lum_fld_euroLitroBronce__c: unchanged<number>(),
  Lum_fld_euroUnidadOro__c: unchanged<number>(),
  Lum_fld_euroUnidadPlata__c: unchanged<number>(),
  Lum_fld_sku__c: text,
  Lum_fld_idproducto__c: text,
  Lum_fld_producto__c: text,
  Lum_fld_marcamarketing__c: text,
  Lum_fld_tipodeenvase__c: text,
  Lum_fld_prioridadEstrategica__c: text,
  Lum_fld_tarifa__c: numberOrEmpty,
  Lum_fld_litros_unidad__c: number,
  /**
   * List price with a surcharge. If it is greater than 0, it replaces the normal list price,
   * `Lum_fld_tarifa__c`.
   */
  Lum_fld_sobretarifa__c: number,
  /** Price of one item, such as a can. Discounts on products in non-returnable packs can't exceed it. */
  Lum_fld_PrecioFin__c: number,
}) {
  /** The product's numeric code. */
  get codigoProducto() {
    return this.Lum_fld_producto__r.KX_fld_materialCodNum__c;
  }
}
