import type { PicklistEntry } from './picklist';

/** A field of an edit dialog. */
export interface DataModalProvider {
  /** The record's field that the value belongs to. */
  name: string;
  title: string;
  type: ModalFieldType;
  /** The dialog writes what the user enters back here. */
  data: unknown;
  options?: PicklistEntry[];
  /** A picklist is shown only when this is true. */
  visible?: boolean;
  /** Name of the field on whose value the options depend. */
  parentName?: string;
}

/** A kind that ends in a number is only for certain objectives. */
type ModalFieldType =
  | 'string'
  | 'lastname'
  | 'email'
  | 'textArea'
  | 'numero'
  | 'numero67'
  | 'numero76'
  /** A slider from 0 to 100. */
  | 'number'
  | 'date'
  | 'dateIni'
  | 'dateIni67'
  | 'dateFin'
  | 'dateFin67'
  | 'checkbox'
  | 'radio'
  | 'picklist'
  | 'picklistChild';
