import { flagOrEmpty, ifPresent, recordOf, text, withDefaultIfEmpty } from './record';

/**
 * A support request that the user has sent to the service desk. The form only asks for some of the fields,
 * such as `Velmo_fld_Importe__c`, if the selected subgroup needs them.
 */
export class Case extends recordOf({
  Id: ifPresent(text),
  CaseNumber: ifPresent(text),
  AccountId: ifPresent(text),
  SourceId: ifPresent(text),
  ParentId: ifPresent(text),
  SuppliedName: ifPresent(text),
  SuppliedCompany: ifPresent(text),
  Type: ifPresent(text),
  Subject: withDefaultIfEmpty(''),
  /** State of the support request: 1 is new, 2 and 3 are in progress, 4 to 7 are closed. */
  Status: withDefaultIfEmpty<string | null>(null),
  Reason: ifPresent(text),
  Description: ifPresent(text),
  IsClosed: ifPresent(flagOrEmpty),
  ClosedDate: ifPresent(text),
  IsEscalated: ifPresent(flagOrEmpty),
  OwnerId: ifPresent(text),
  RecordTypeId: ifPresent(text),
  CreatedDate: withDefaultIfEmpty(''),
  CreatedById: ifPresent(text),
  LastModifiedDate: ifPresent(text),
  LastModifiedById: ifPresent(text),
  ContactPhone: ifPresent(text),
  ContactMobile: ifPresent(text),
  ContactEmail: ifPresent(text),
  LastViewedDate: ifPresent(text),
  LastReferencedDate: ifPresent(text),
  Comentarios_Service_Desk__c: ifPresent(text),
  Functionality__c: ifPresent(text),
  Nombre_Usuario_Creador__c: ifPresent(text),
  User__c: ifPresent(text),
  /** Group of the support request, on which the options of `Velmo_fld_subgrupo__c` depend. */
  Velmo_fld_grupo__c: ifPresent(text),
  /** Subgroup, on which the options of `Velmo_fld_subgrupo_2__c` depend. */
  Velmo_fld_subgrupo__c: ifPresent(text),
  /** Subgroup, on which the options of `Velmo_fld_subgrupo_3__c` depend. */
  Velmo_fld_subgrupo_2__c: ifPresent(text),
  Velmo_fld_subgrupo_3__c: ifPresent(text),
  Velmo_fld_motivoDeCierre__c: ifPresent(text),
  Velmo_fld_comentariosAlProveedor__c: ifPresent(text),
  Velmo_fld_textoDeAyuda__c: ifPresent(text),
  Velmo_fld_misCasos__c: ifPresent(flagOrEmpty),
  /** Local ID, which the support request gets before the org assigns an ID. */
  Velmo_fld_idVelmo__c: ifPresent(text),
  Velmo_fld_AAEE__c: ifPresent(text),
  Velmo_fld_N_Simulador__c: ifPresent(text),
  Velmo_fld_codigo_Orquil__c: ifPresent(text),
  Velmo_fld_codigo_PH1__c: ifPresent(text),
  Velmo_fld_periodo__c: ifPresent(text),
  Velmo_fld_Importe__c: ifPresent(text),
  OWTAL_fld_codDistribuidor__c: ifPresent(text),
  Velmo_fld_lineaEspecificaPL__c: ifPresent(text),
}) {}
