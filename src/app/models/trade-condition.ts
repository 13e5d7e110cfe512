import { unchanged, numberOrEmpty, optional, recordOf, text } from './record';

/**
 * A trade condition, such as a discount, that the brewer or a competitor gives to an account. In competitors'
 * conditions, the fields that end in `_Texto__c` replace the picklists of the same name: `Marca_Texto__c`,
 * for example, has the brand that the user has typed.
 */
export class TradeCondition extends recordOf({
  Id: text,
  Name: text,
  Cuenta__c: text,
  /** "Propia" if the brewer gives the trade condition, "Competencia" if a competitor does. */
  Tipo__c: text,
  Distribuidor__c: text,
  /** Email address to which the trade condition was sent. */
  Cc__c: text,
  Tipo_de_Envase__c: text,
  Tipo_de_Envase_Texto__c: text,
  Marca__c: text,
  Marca_Texto__c: text,
  Material_Descripcion__c: text,
  Material_Descripcion_Texto__c: text,
  Descuento_total_euro_litro__c: unchanged<number>(),
  Bonificacion_euro_litro__c: unchanged<number>(),
  Bonificacion_unitario__c: unchanged<number>(),
  Nota_Bonificacion__c: text,
  Amortizacion_AAEE_EURO_LITRO__c: unchanged<number>(),
  Promocion__c: text,
  Rappel_euro_litro__c: unchanged<number>(),
  Condicion_Rappel__c: text,
  Regalo_unidades__c: unchanged<number>(),
  Concepto__c: text,
  Unidades__c: unchanged<number>(),
  Coste_unitario_euros__c: unchanged<number>(),
  Total_euros__c: unchanged<number>(),
  Fecha_inicio__c: optional,
  Fecha_fin__c: optional,
  /** State of the trade condition: "3" is new, "1" is sent by email. */
  Estado_envio__c: text,
  Fecha_ultimo_envio__c: optional,
  Persona_de_contacto__c: text,
  Razon_social__c: text,
  /** ID of the email with which the trade condition was sent. */
  Velmo_fld_id_de_envio__c: text,
  /** Number of trade conditions in the same email. */
  Velmo_fld_cantidad_de_envio__c: numberOrEmpty,
  Velmo_fld_rappelfacturacionmensual__c: unchanged<number>(),
  Velmo_fld_rappelfacturacionbimensual__c: unchanged<number>(),
  Velmo_fld_rappelfacturaciontrimestral__c: unchanged<number>(),
  Velmo_fld_rappelfacturacionsemestral__c: unchanged<number>(),
  Velmo_fld_rappelfacturacionanual__c: unchanged<number>(),
}) {}
