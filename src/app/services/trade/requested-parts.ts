/** A secondary material that was requested for an installation, such as stickers. */
export interface RequestedPart {
  Id: string;
  Velmo_fld_implementacion__c: string;
  Velmo_fld_tipoDeMaterial__c: string | null;
  Velmo_fld_nombreMaterialPLV__c: string | null;
  Velmo_fld_cupoSolicitado__c: number | null;
  Velmo_fld_cupoAEnviar__c: number | null;
}

/**
 * Returns how many units of the material were requested. For stickers, the org stores this number in another
 * field.
 */
export const quantityOf = (part: RequestedPart) =>
  part.Velmo_fld_tipoDeMaterial__c === 'Pegatina'
    ? part.Velmo_fld_cupoAEnviar__c
    : part.Velmo_fld_cupoSolicitado__c;
