import { flag, ifPresent, optional, recordOf, text } from './record';

/** A message that a colleague has written on the wall of an account. */
export class Wall extends recordOf({
  Asunto__c: ifPresent(text),
  /** ID of the account. */
  Velmo_fld_cuenta__c: ifPresent(text),
  Descripcion__c: ifPresent(text),
  /** IDs of the users who receive the message, separated by ";". */
  Destinatario__c: ifPresent(text),
  Fecha_Hora__c: ifPresent(optional),
  Id: ifPresent(text),
  Name: ifPresent(text),
  Remitente__c: ifPresent(text),
  CreatedDate: ifPresent(text),
  Leido__c: ifPresent(flag),
}) {}
