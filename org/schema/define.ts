/** Type of a field in the objects of the simulated org. */
export type Kind = 'text' | 'number' | 'flag' | 'day' | 'time' | 'lookup' | 'address';

export interface Choice {
  value: string;
  label: string;
  active: boolean;
  defaultValue: boolean;
  /** Controlling values for which the entry is valid, or a bitmap that already encodes them. */
  validFor: string | string[] | null;
}

export interface Field {
  name: string;
  kind: Kind;
  /** Maximum number of characters in a text. */
  length: number;
  refersTo?: string;
  readOnly: boolean;
  choices?: Choice[];
  controller?: string;
}

export interface ObjectType {
  name: string;
  prefix: string;
  fields: Map<string, Field>;
}

/**
 * Picklist entry: its value, its label and, in a dependent picklist, the controlling values for which the
 * entry is valid.
 */
export type ChoiceRow = [value: string, label: string, validFor?: string[]];

interface Shape {
  texts?: string;
  numbers?: string;
  flags?: string;
  days?: string;
  times?: string;
  /** Lookup fields, each with the object that it refers to. */
  lookups?: Record<string, string>;
  /** Fields from the other lists that clients can't write. */
  readOnly?: string;
  picklists?: Record<string, ChoiceRow[]>;
  /** Dependent fields, each with its controlling field as `Field` or `Object.Field`. */
  controllers?: Record<string, string>;
}

const systemFields: [string, Kind, string?][] = [
  ['Id', 'text'],
  ['IsDeleted', 'flag'],
  ['CreatedById', 'lookup', 'User'],
  ['CreatedDate', 'time'],
  ['LastModifiedById', 'lookup', 'User'],
  ['LastModifiedDate', 'time'],
  ['LastReferencedDate', 'time'],
  ['LastViewedDate', 'time'],
  ['SystemModstamp', 'time'],
];

export const addressFields: Record<string, string> = {
  BillingStreet: 'street',
  BillingCity: 'city',
  BillingState: 'state',
  BillingStateCode: 'stateCode',
  BillingPostalCode: 'postalCode',
  BillingCountry: 'country',
  BillingCountryCode: 'countryCode',
};

export function choice([value, label, validFor]: ChoiceRow): Choice {
  return { value, label, active: true, defaultValue: false, validFor: validFor ?? null };
}

/** Pattern for the names of fields with long texts. */
const longText =
  /omentario|onclusiones|escripci|Description|notas|emas_a_|exto__c|txt__c|participantes|parametros/i;

export const isLong = ({ length }: Field) => length > 255;

export function addField(type: ObjectType, name: string, kind: Kind, refersTo?: string): Field {
  // The body of an attachment is a file, so it has no maximum length.
  const length = name === 'Body' ? Infinity : longText.test(name) ? 32_768 : 255;
  const field: Field = { name, kind, length, refersTo, readOnly: false };
  type.fields.set(name.toLowerCase(), field);
  return field;
}

export function object(name: string, prefix: string, shape: Shape): ObjectType {
  const type: ObjectType = { name, prefix, fields: new Map() };
  for (const [field, kind, refersTo] of systemFields)
    addField(type, field, kind, refersTo).readOnly = true;
  addField(type, 'OwnerId', 'lookup', 'User');

  const lists: [string | undefined, Kind][] = [
    [shape.texts, 'text'],
    [shape.numbers, 'number'],
    [shape.flags, 'flag'],
    [shape.days, 'day'],
    [shape.times, 'time'],
  ];
  for (const [list, kind] of lists) for (const field of words(list)) addField(type, field, kind);
  for (const [field, refersTo] of Object.entries(shape.lookups ?? {}))
    addField(type, field, 'lookup', refersTo);

  for (const [field, rows] of Object.entries(shape.picklists ?? {})) {
    const picklist = type.fields.get(field.toLowerCase()) ?? addField(type, field, 'text');
    picklist.choices = rows.map(choice);
    picklist.controller = shape.controllers?.[field];
  }
  if (name === 'Account') addAddress(type);
  for (const field of words(shape.readOnly)) type.fields.get(field.toLowerCase())!.readOnly = true;
  return type;
}

function addAddress(type: ObjectType): void {
  addField(type, 'BillingAddress', 'address').readOnly = true;
  for (const part of Object.keys(addressFields)) addField(type, part, 'text');
}

function words(list = ''): string[] {
  return list.split(/\s+/).filter(Boolean);
}
