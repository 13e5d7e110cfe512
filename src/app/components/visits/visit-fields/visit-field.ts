import type { Event } from '../../../models/event';

type FieldsWith<Value> = keyof {
  [Field in keyof Event as Event[Field] extends Value ? Field : never]: unknown;
};

/** What a visit leads to, or the org calls by a code. */
export type VisitFact =
  'type' | 'state' | 'subject' | 'distributor' | 'preventa' | 'participants' | 'user' | 'manager';

/** A field of a visit's form: the user reads a fact there, or writes a text or a number. */
export interface VisitField {
  title: string;
  /** Of four, which lie below each other on all cards of a visit. */
  columns: 1 | 2 | 4;
  fact?: VisitFact;
  text?: FieldsWith<string>;
  /** How the text is typed: on one line, unless it says otherwise. */
  kind?: 'digits' | 'lines';
  number?: FieldsWith<number | null | undefined>;
}
