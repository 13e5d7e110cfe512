import type { PicklistEntry } from './picklist';

/** A field of an edit dialog. */
export interface DataModalProvider {
  /** Name of the record's field that the value belongs to. */
  name: string;
  title: string;
  type: ModalFieldType;
  /** Value of the field. The dialog writes the user's input back to it. */
  data: unknown;
  options?: PicklistEntry[];
  /** Whether to show the field. Only picklists need it, other fields are always shown. */
  visible?: boolean;
  /** Name of the field on whose value the options depend. */
  parentName?: string;
}

/** Types of input. A number at the end is the code of the only objective that uses the type. */
type ModalFieldType =
  | 'string'
  | 'lastname'
  | 'email'
  | 'textArea'
  | 'numero'
  | 'numero67'
  | 'numero76'
  /** Slider from 0 to 100. */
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
