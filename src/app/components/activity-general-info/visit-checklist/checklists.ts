import type { RecordType } from '../../../models/organisation';

/** The points that the manager goes through with a distributor in a meeting. */
export interface Checklist {
  questions: string[];
}

/** Only two kinds of meeting have one. */
export const checklistOf: (type: RecordType | undefined) => Checklist | undefined = () => undefined;
