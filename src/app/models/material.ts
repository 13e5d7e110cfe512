import { recordOf, text } from './record';

/** Secondary material of a promotional sheet, such as stickers or bottles. */
export class Material extends recordOf({
  Id: text,
  Name: text,
  Velmo_fld_materialPLV__c: text,
  Velmo_fld_codigoMaterialPLV__c: text,
  Velmo_fld_fichaPromocional__c: text,
  Velmo_fld_prioridad__c: text,
  RecordTypeId: text,
  /** Type of the material. "Pegatina" is a sticker. All other types count as bottles. */
  Velmo_fld_tipo__c: text,
  Velmo_fld_nombreMaterialPLV__c: text,
  /** Quantity that the user has selected. An empty text if they have selected none. */
  CupoSeleccionado: text,
}) {}
