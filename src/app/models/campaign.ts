import { from, recordOf, text } from './record';

/** Link between a visit and a campaign that the user has added to it. */
export interface Campania {
  Id: string;
  OwnerId: string;
  Owner: { Name: string };
  Velmo_fld_pdv__c: string;
  /** The campaign itself. */
  CampaniaPadre__r: { Velmo_fld_Activo__c: boolean; Name: string };
}

/**
 * New link between a visit and a campaign that is available for the visited point of sale. The org only gets
 * the link if the user adds the campaign to the visit.
 */
export class CampaniaHija extends recordOf({
  Id: text,
  CampaniaPadre__c: from('campaniaId', text),
  RecordTypeId: text,
  Velmo_fld_Canal__c: from('campaniaCanal', text),
  Velmo_fld_Ejecucion__c: from('campaniaEjecucion', text),
  Velmo_fld_Frente__c: from('campaniaFrente', text),
  Name: from('campaniaName', text),
  Velmo_fld_OPB__c: from('campaniaOPB', text),
  Velmo_fld_OPBPotencial__c: from('campaniaOPBPotencial', text),
  Velmo_fld_Objetivo__c: from('campaniaObjetivo', text),
  Velmo_fld_Perfil__c: from('campaniaPerfil', text),
  Velmo_fld_pdv__c: text,
  Velmo_fld_Roles__c: from('campaniaRoles', text),
  Velmo_fld_AmbitoGeo__c: from('campaniaAmbito', text),
  Velmo_fld_idVisitaSalesforce__c: text,
}) {}
