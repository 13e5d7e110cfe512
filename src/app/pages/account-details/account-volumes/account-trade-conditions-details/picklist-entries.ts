import type { PicklistEntry } from '../../../../models/picklist';
import {
  getDependentElements,
  getLabelByMultiPicklistValue,
} from '../../../../services/utils/picklists';

/**
 * Returns the entries that at least one of the controlling values allows. Several values are joined by ";".
 * Without a value, all entries are returned, but their field is disabled then.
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

/** Adds the stored value as an option if it consists of several values, joined by ";". */
export const withJoinedOption = (values: string, entries: PicklistEntry[]): PicklistEntry[] =>
  values.includes(';')
    ? [
        { value: values, label: getLabelByMultiPicklistValue(values, entries), validFor: '' },
        ...entries,
      ]
    : entries;
