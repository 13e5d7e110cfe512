import type { PicklistEntry } from '../../../../models/picklist';
import {
  getDependentElements,
  getLabelByMultiPicklistValue,
} from '../../../../services/utils/picklists';

/**
 * Returns the options of a dependent picklist, such as the brands that exist for the selected packs. An
 * option is included if at least one of the controlling `values`, joined by ";", allows it. Without a
 * controlling value, all options are returned, but their field is disabled in the form.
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

/**
 * Adds the stored value as an option if it consists of several values, joined by ";". The picklist itself
 * only has single values.
 */
export const withJoinedOption = (values: string, entries: PicklistEntry[]): PicklistEntry[] =>
  values.includes(';')
    ? [
        { value: values, label: getLabelByMultiPicklistValue(values, entries), validFor: '' },
        ...entries,
      ]
    : entries;
