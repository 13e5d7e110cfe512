import type { PicklistEntry } from './picklist';

/** A field of the generic form for records, `ModalComponent`. */
export interface DataModalProvider {
  /** Name of the field in the record that the user edits. */
  name: string;
  title: string;
  type: ModalFieldType;
  /** Value of the field. The form replaces it with the user's input. */
  data: unknown;
  options?: PicklistEntry[];
  /**
   * Whether to show the field. Only has an effect on picklists, because the form always shows other fields.
   */
  visible?: boolean;
  /** Name of another field, whose value decides which options of this field the user can select. */
  parentName?: string;
}

/**
 * Types of fields in the form. A number at the end of a type, such as 67, is the code of the only objective
 * whose results use the type.
 */
type ModalFieldType =
  | 'string'
  | 'lastname'
  | 'email'
  | 'textArea'
  | 'numero'
  | 'numero67'
  | 'numero76'
  /**
   * Slider with which the user selects a number from 0 to 100. Fields in which they type a number have the
   * type "numero".
   */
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
