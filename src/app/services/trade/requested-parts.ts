/** A material that was asked for with an implementation, beside its main one. */
export interface RequestedPart {
  Id: string;
  Velmo_fld_implementacion__c: string;
  Velmo_fld_tipoDeMaterial__c: string | null;
  Velmo_fld_nombreMaterialPLV__c: string | null;
  Velmo_fld_cupoSolicitado__c: number | null;
  Velmo_fld_cupoAEnviar__c: number | null;
}

/** Of stickers, those count that are to be sent. */
export const quantityOf = (part: RequestedPart) =>
  part.Velmo_fld_tipoDeMaterial__c === 'Pegatina'
    ? part.Velmo_fld_cupoAEnviar__c
    : part.Velmo_fld_cupoSolicitado__c;
