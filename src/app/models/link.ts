import { flag, flagOrEmpty, recordOf, text } from './record';

/** An address that the org configures. */
export class Enlace extends recordOf({
  Id: text,
  /** By which the screens look it up. */
  Name: text,
  URL__c: text,
  Activo__c: flag,
  Tipo__c: text,
  Velmo_fld_esInteractivo__c: flagOrEmpty,
}) {}
