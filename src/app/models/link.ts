import { flag, flagOrEmpty, recordOf, text } from './record';

/** A link to a web page. The org's administrator sets its address. */
export class Enlace extends recordOf({
  Id: text,
  /** Name by which the application finds the link. */
  Name: text,
  URL__c: text,
  Activo__c: flag,
  Tipo__c: text,
  Velmo_fld_esInteractivo__c: flagOrEmpty,
}) {}
