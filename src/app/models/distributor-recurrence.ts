import { flag, recordOf, text } from './record';

/** A visit that a distributor is due regularly. */
export class RecurrenciaVisitaDistribuidor extends recordOf({
  Id: text,
  Velmo_fld_distribuidor__c: text,
  /** From when the visit is due: a day or a point in time. */
  Velmo_fld_fechaAlerta__c: text,
  Velmo_fld_gestorComercial__c: text,
  /** Still in force. */
  Velmo_fld_recurrencia__c: flag,
  /** Developer name of the kind of visit to make. */
  Velmo_fld_tipodeVisita__c: text,
  Velmo_fld_distribuidorName__c: text,
  Velmo_fld_comentarioAnulacion__c: text,
}) {}
