export interface Product {
  Id: string;
  Name: string;
  /** Its numeric code. */
  KX_fld_materialCodNum__c: string;
  KX_fld_jmEnvase__c: string;
}

/** How a line of the Lumaro programme names its product. */
export const productOfLine = (product: Product) => ({
  idProducto: product.Id,
  codigoProducto: product.KX_fld_materialCodNum__c,
  descripcionProducto: product.Name,
  envaseProducto: product.KX_fld_jmEnvase__c,
});
