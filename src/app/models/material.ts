import { recordOf, text } from './record';

/** Material that belongs to a promotional sheet. */
export class Material extends recordOf({
  Id: text,
  Name: text,
  Velmo_fld_materialPLV__c: text,
  Velmo_fld_codigoMaterialPLV__c: text,
  Velmo_fld_fichaPromocional__c: text,
  Velmo_fld_prioridad__c: text,
  RecordTypeId: text,
  /** Type of the material. "Pegatina" is a sticker, everything else counts as a bottle. */
  Velmo_fld_tipo__c: text,
  Velmo_fld_nombreMaterialPLV__c: text,
  /** Selected quantity, or an empty text if the user has selected none. */
  CupoSeleccionado: text,
}) {}
