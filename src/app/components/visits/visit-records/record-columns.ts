import type { Signal } from '@angular/core';
import type { PicklistEntry } from '../../../models/picklist';

type TextField<T> = keyof {
  [Field in keyof T as T[Field] extends string ? Field : never]: unknown;
} &
  string;

/**
 * Field of a record that belongs to a visit, such as a result. The field is a column in the list of records,
 * or an input in the form for a record.
 */
export interface RecordField<T> {
  field: TextField<T>;
  title?: string;
  /** Picklist entries of the field. Their labels are shown instead of the stored values. */
  options?: Signal<PicklistEntry[]>;
}

export interface RecordColumn<T> extends RecordField<T> {
  /** Width of the column, such as "66%". Columns without a width share the remaining space. */
  width?: string;
  /** Whether the user can change the value directly in the list of records. Each change is saved at once. */
  isEditableInRow?: boolean;
}

/**
 * Form for creating and editing the records of a visit, such as its results: the fields, and the texts of
 * buttons and titles.
 */
export interface RecordForm<T> {
  fields: RecordField<T>[];
  /** Label of the button that opens the form for a new record. */
  addLabel: string;
  titles: [create: string, edit: string];
  buttons: [create: string, edit: string];
  /** Question that the user has to confirm before a record is deleted. */
  question: string;
  /** Label of the button that confirms the deletion. */
  confirmLabel: string;
}
