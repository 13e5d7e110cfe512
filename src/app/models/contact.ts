import { flag, recordOf, text } from './record';

/** A contact person of an account. */
export class Contact extends recordOf({
  Id: text,
  AccountId: text,
  FirstName: text,
  LastName: text,
  Email: text,
  /**
   * Code of the person's job. "5" stands for a job that isn't in the picklist. Its name is in
   * `Velmo_fld_otroCargo__c`.
   */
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
