import type { TradeCondition } from '../../../../models/trade-condition';

type FieldsOfType<Value> = keyof {
  [Field in keyof TradeCondition as TradeCondition[Field] extends Value ? Field : never]: unknown;
};

/** Input field for a text or a number of a trade condition. */
export interface InputField {
  /** Key of the caption in the translations, below `accountTradeConditionsDetails`. */
  title: string;
  text?: FieldsOfType<string>;
  /** Field of the trade condition, if its text can have several lines. */
  multilineText?: FieldsOfType<string>;
  euros?: FieldsOfType<number | null | undefined>;
  /** Field of the trade condition, if its value is a whole number. */
  units?: FieldsOfType<number | null | undefined>;
}

/** Text fields for the product of a competitor's trade condition: pack, brand and pack format. */
export const competenceFields: InputField[] = [
  { title: 'container', text: 'Tipo_de_Envase_Texto__c' },
  { title: 'trade', text: 'Marca_Texto__c' },
  { title: 'material', text: 'Material_Descripcion_Texto__c' },
];

export const termFields: InputField[] = [
  { title: 'discountEuroLiter', euros: 'Descuento_total_euro_litro__c' },
  { title: 'amortization', euros: 'Amortizacion_AAEE_EURO_LITRO__c' },
  { title: 'bonusUnit', units: 'Bonificacion_unitario__c' },
  { title: 'bonusEuroLiter', euros: 'Bonificacion_euro_litro__c' },
  { title: 'bonusComment', multilineText: 'Nota_Bonificacion__c' },
  { title: 'promotion', text: 'Promocion__c' },
  { title: 'rappelEuroLiter', euros: 'Rappel_euro_litro__c' },
  { title: 'rappelCondition', text: 'Condicion_Rappel__c' },
  { title: 'presentUnit', units: 'Regalo_unidades__c' },
  { title: 'personaContacto', text: 'Persona_de_contacto__c' },
  { title: 'razonSocial', text: 'Razon_social__c' },
  { title: 'rappelMensual', euros: 'Velmo_fld_rappelfacturacionmensual__c' },
  { title: 'rappelBimensual', euros: 'Velmo_fld_rappelfacturacionbimensual__c' },
  { title: 'rappelTrimestral', euros: 'Velmo_fld_rappelfacturaciontrimestral__c' },
  { title: 'rappelSemestral', euros: 'Velmo_fld_rappelfacturacionsemestral__c' },
  { title: 'rappelAnual', euros: 'Velmo_fld_rappelfacturacionanual__c' },
];

export const contributionFields: InputField[] = [
  { title: 'otherContributions.concept', multilineText: 'Concepto__c' },
  { title: 'otherContributions.units', units: 'Unidades__c' },
  { title: 'otherContributions.unitCost', euros: 'Coste_unitario_euros__c' },
  { title: 'otherContributions.totalEuro', euros: 'Total_euros__c' },
];
