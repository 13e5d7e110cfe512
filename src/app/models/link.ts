import { flag, flagOrEmpty, recordOf, text } from './record';

/** A link that is configured in the org. */
export class Enlace extends recordOf({
  Id: text,
  /** Name by which pages look up the link. */
  Name: text,
  URL__c: text,
  Activo__c: flag,
  Tipo__c: text,
  Velmo_fld_esInteractivo__c: flagOrEmpty,
}) {}
