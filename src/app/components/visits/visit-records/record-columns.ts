import type { Signal } from '@angular/core';
import type { PicklistEntry } from '../../../models/picklist';

type TextField<T> = keyof {
  [Field in keyof T as T[Field] extends string ? Field : never]: unknown;
} &
  string;

/** Field of a record, used as a column of the list or as an input of the form. */
export interface RecordField<T> {
  field: TextField<T>;
  title?: string;
  /** Picklist entries of the field. Their labels are shown instead of the stored values. */
  options?: Signal<PicklistEntry[]>;
}

export interface RecordColumn<T> extends RecordField<T> {
  /** Width such as "66%". Columns without one share the remaining space. */
  width?: string;
  /** Whether the user can change the value in the list itself. Each choice is saved at once. */
  isEditableInRow?: boolean;
}

/** Form for creating and editing records, with its texts. */
export interface RecordForm<T> {
  fields: RecordField<T>[];
  /** Label of the button that opens the form for a new record. */
  addLabel: string;
  titles: [create: string, edit: string];
  buttons: [create: string, edit: string];
  /** Question before a deletion. `confirmLabel` is the label of the button that confirms it. */
  question: string;
  confirmLabel: string;
}
