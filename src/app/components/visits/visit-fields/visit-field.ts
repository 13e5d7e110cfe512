import type { Event } from '../../../models/event';

type FieldsWith<Value> = keyof {
  [Field in keyof Event as Event[Field] extends Value ? Field : never]: unknown;
};

/** Read-only values of a visit: labels of its codes, and names of related records. */
export type VisitFact =
  'type' | 'state' | 'subject' | 'distributor' | 'preventa' | 'participants' | 'user' | 'manager';

/** Field of a visit. It shows a read-only fact, or the user enters a text or a number. */
export interface VisitField {
  title: string;
  /** Width in a grid of four columns, which is the same on all cards of a visit. */
  columns: 1 | 2 | 4;
  fact?: VisitFact;
  text?: FieldsWith<string>;
  /** Kind of text field. The default is a single line of any text. */
  kind?: 'digits' | 'lines';
  number?: FieldsWith<number | null | undefined>;
}
