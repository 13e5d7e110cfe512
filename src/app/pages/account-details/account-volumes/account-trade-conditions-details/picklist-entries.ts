import type { PicklistEntry } from '../../../../models/picklist';
import {
  getDependentElements,
  getLabelByMultiPicklistValue,
} from '../../../../services/utils/picklists';

/**
 * What at least one of the controlling values, joined by ";", allows. Without a value these are all: their list is
 * closed then.
 */
export const allowedEntries = (
  values: string,
  controlling: PicklistEntry[],
  dependent: PicklistEntry[],
): PicklistEntry[] =>
  dependent.filter(
    (entry) =>
      !values ||
      values.split(';').some((value) => getDependentElements(controlling, value, [entry]).length),
  );

/** Where the org holds several values, all of them together are one more choice. */
export const withJoined = (values: string, entries: PicklistEntry[]): PicklistEntry[] =>
  values.includes(';')
    ? [
        { value: values, label: getLabelByMultiPicklistValue(values, entries), validFor: '' },
        ...entries,
      ]
    : entries;
