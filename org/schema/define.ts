import { objectAccess } from '../access';

/** Data type of a field in the simulated org. */
export type Kind = 'text' | 'number' | 'flag' | 'day' | 'time' | 'lookup' | 'address';

export interface Choice {
  value: string;
  label: string;
  active: boolean;
  defaultValue: boolean;
  /**
   * If the picklist depends on another one: the values of the other picklist for which this entry is valid. A
   * subgroup, for example, is valid for one group of support requests. Can also be a bitmap of these values.
   */
  validFor: string | string[] | null;
}

export interface Field {
  name: string;
  kind: Kind;
  /** Maximum number of characters, if the field is a text. */
  length: number;
  refersTo?: string;
  readOnly: boolean;
  choices?: Choice[];
  controller?: string;
}

export interface ObjectType {
  name: string;
  prefix: string;
  /** Rights of the users, such as "read, edit". Empty if they can't access the object. */
  rights: string;
  fields: Map<string, Field>;
}

/**
 * Entry of a picklist: its value and its label. If the picklist depends on another one, also the values of
 * the other picklist for which the entry is valid.
 */
export type ChoiceRow = [value: string, label: string, validFor?: string[]];

interface Shape {
  texts?: string;
  numbers?: string;
  flags?: string;
  days?: string;
  times?: string;
  /** Lookup fields, each with the name of the object that it refers to. */
  lookups?: Record<string, string>;
  /**
   * Fields that clients can read but not change. Each of them is also in the list for its data type, such as
   * `texts`.
   */
  readOnly?: string;
  picklists?: Record<string, ChoiceRow[]>;
  /**
   * Picklists that depend on another one, as subgroups depend on the group. Each has the name of the other
   * picklist, as `Field` or `Object.Field`.
   */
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

/** Pattern for the names of text fields that can hold long texts. */
const longText =
  /omentario|onclusiones|escripci|Description|notas|emas_a_|exto__c|txt__c|participantes|parametros/i;

export const isLong = ({ length }: Field) => length > 255;

export function addField(type: ObjectType, name: string, kind: Kind, refersTo?: string): Field {
  // The field `Body` of an attachment contains a whole file, so it has no maximum length.
  const length = name === 'Body' ? Infinity : longText.test(name) ? 32_768 : 255;
  const field: Field = { name, kind, length, refersTo, readOnly: false };
  type.fields.set(name.toLowerCase(), field);
  return field;
}

export function object(name: string, prefix: string, shape: Shape): ObjectType {
  const [rights = ''] =
    Object.entries(objectAccess).find(([, objects]) => objects.includes(name)) ?? [];
  const type: ObjectType = { name, prefix, rights, fields: new Map() };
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
