export interface Product {
  Id: string;
  Name: string;
  /** Numeric code of the product. */
  KX_fld_materialCodNum__c: string;
  KX_fld_jmEnvase__c: string;
}

/** Returns the data of a product under the field names that commercial policies use. */
export const productOfLine = (product: Product) => ({
  idProducto: product.Id,
  codigoProducto: product.KX_fld_materialCodNum__c,
  descripcionProducto: product.Name,
  envaseProducto: product.KX_fld_jmEnvase__c,
});
