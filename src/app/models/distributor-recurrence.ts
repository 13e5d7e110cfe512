import { flag, recordOf, text } from './record';

/** A visit to a distributor that has to be repeated regularly. */
export class RecurrenciaVisitaDistribuidor extends recordOf({
  Id: text,
  Velmo_fld_distribuidor__c: text,
  /** Day from which the next visit is due. The text can also contain a time. */
  Velmo_fld_fechaAlerta__c: text,
  Velmo_fld_gestorComercial__c: text,
  /** Whether the visit still has to be repeated. */
  Velmo_fld_recurrencia__c: flag,
  /**
   * Developer name of the visit's record type: the fixed name of the type in the org, not the label that
   * users see.
   */
  Velmo_fld_tipodeVisita__c: text,
  Velmo_fld_distribuidorName__c: text,
  Velmo_fld_comentarioAnulacion__c: text,
}) {}
