import type { Signal } from '@angular/core';
import type { PicklistEntry } from '../../../models/picklist';

type TextField<T> = keyof {
  [Field in keyof T as T[Field] extends string ? Field : never]: unknown;
} &
  string;

/** A field of the records, as a column of the list or as a field of the form. */
export interface RecordField<T> {
  field: TextField<T>;
  title?: string;
  /** The field holds the value of one of these; its label is shown. */
  options?: Signal<PicklistEntry[]>;
}

export interface RecordColumn<T> extends RecordField<T> {
  /** Such as "66%". Columns without one share the rest. */
  width?: string;
  /** The user chooses in the row itself, and each choice is saved at once. */
  isChosenInRow?: boolean;
}

/** Adds and changes records. Of each pair of texts the first is for a new record. */
export interface RecordForm<T> {
  fields: RecordField<T>[];
  /** On the button that opens the form. */
  add: string;
  titles: [create: string, edit: string];
  buttons: [create: string, edit: string];
  /** Comes before a deletion, with the text of the button that agrees. */
  question: string;
  agree: string;
}
