import type { Event } from '../../../models/event';

type FieldsWith<Value> = keyof {
  [Field in keyof Event as Event[Field] extends Value ? Field : never]: unknown;
};

/** Read-only values of a visit, such as the label of its type or the name of its distributor. */
export type VisitFact =
  'type' | 'state' | 'subject' | 'distributor' | 'preventa' | 'participants' | 'user' | 'manager';

/** Field of a visit. It either shows a read-only value, or lets the user enter a text or a number. */
export interface VisitField {
  title: string;
  /** Number of columns that the field takes. All cards of a visit have the same grid of four columns. */
  columns: 1 | 2 | 4;
  fact?: VisitFact;
  text?: FieldsWith<string>;
  /** Kind of text field: only digits, or several lines. The default is a single line of any text. */
  kind?: 'digits' | 'lines';
  number?: FieldsWith<number | null | undefined>;
}
