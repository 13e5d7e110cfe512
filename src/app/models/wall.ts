import { flag, ifPresent, optional, recordOf, text } from './record';

/** A message on an account's wall. */
export class Wall extends recordOf({
  Asunto__c: ifPresent(text),
  /** The account on whose wall the message stands. */
  Velmo_fld_cuenta__c: ifPresent(text),
  Descripcion__c: ifPresent(text),
  /** User ids joined by ";". */
  Destinatario__c: ifPresent(text),
  Fecha_Hora__c: ifPresent(optional),
  Id: ifPresent(text),
  Name: ifPresent(text),
  Remitente__c: ifPresent(text),
  CreatedDate: ifPresent(text),
  Leido__c: ifPresent(flag),
}) {}
