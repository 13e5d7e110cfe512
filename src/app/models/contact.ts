import { flag, recordOf, text } from './record';

/** A contact person of an account. */
export class Contact extends recordOf({
  Id: text,
  AccountId: text,
  FirstName: text,
  LastName: text,
  Email: text,
  /** Code of the position. "5" means another position, which `Velmo_fld_otroCargo__c` names. */
  Velmo_fld_cargo__c: text,
  Phone: text,
  MobilePhone: text,
  Receptor_de_email__c: flag,
  Velmo_fld_otroCargo__c: text,
  Velmo_fld_telefono2__c: text,
  Velmo_fld_telefono3__c: text,
  Velmo_fld_telefono4__c: text,
  Velmo_fld_telefono5__c: text,
  Velmo_fld_fechaAlta__c: text,
}) {}
