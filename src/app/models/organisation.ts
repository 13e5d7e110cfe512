import { unchanged, flag, flagOrEmpty, recordOf, text } from './record';

export class Profile extends recordOf({
  Id: text,
  /** The profile's code, such as "GCA". */
  Name: text,
}) {}

export class RecordType extends recordOf({
  Id: unchanged<string>(),
  /** Label of the record type. It becomes the subject of visits that are planned in Velmo. */
  Name: unchanged<string>(),
  DeveloperName: unchanged<string>(),
  SobjectType: unchanged<string>(),
  Description: unchanged<string>(),
}) {}

export class User extends recordOf({
  Id: text,
  Name: text,
  FirstName: text,
  LastName: text,
  Email: text,
  Username: text,
  ProfileId: text,
  UserRoleId: text,
  DT__c: text,
  Version__c: text,
  Velmo_fld_fechaHoraUltimaSincronizacion__c: text,
  Velmo_fld_fechaHoraUltSincroCompleta__c: text,
  Alias: text,
  /** Job of the user: "GC" is a sales manager. */
  Velmo_fld_gestorPromotor__c: text,
  KX_fld_aliasIdExt__c: text,
  Velmo_fld_nombreFrostel__c: text,
  MobilePhone: text,
  Division: text,
  Velmo_fld_zonaDTFrostelAM__c: text,
  Velmo_fld_codigoDTFrostelAM__c: text,
  ManagerId: text,
  KX_fld_Promotor__c: text,
  Velmo_fld_codigoDTFrostelMPyDD__c: text,
  Velmo_fld_zonaDTFrostelMPyDD__c: text,
}) {}

export class UserRole extends recordOf({
  Id: text,
  Name: text,
  DeveloperName: text,
  /** ID of the parent role. Empty for a role at the top of the hierarchy. */
  ParentRoleId: text,
}) {}

/** A version of Velmo. */
export class Version extends recordOf({
  Id: text,
  Velmo_fld_activa__c: flag,
  Velmo_fld_descripciondelaversion__c: text,
  /** Version number, such as "2.10.1". */
  Velmo_fld_version__c: text,
  /** Whether users may still work with this version of Velmo. */
  Velmo_fld_disponible__c: flagOrEmpty,
}) {}
