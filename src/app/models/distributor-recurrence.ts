import { flag, recordOf, text } from './record';

/** A recurring visit to a distributor. */
export class RecurrenciaVisitaDistribuidor extends recordOf({
  Id: text,
  Velmo_fld_distribuidor__c: text,
  /** Date, with or without a time, from which the visit is due. */
  Velmo_fld_fechaAlerta__c: text,
  Velmo_fld_gestorComercial__c: text,
  /** Whether the visit still recurs. */
  Velmo_fld_recurrencia__c: flag,
  /** Developer name of the visit's record type. */
  Velmo_fld_tipodeVisita__c: text,
  Velmo_fld_distribuidorName__c: text,
  Velmo_fld_comentarioAnulacion__c: text,
}) {}
