import type { PicklistEntry } from '../../../../models/picklist';
import {
  getDependentElements,
  getLabelByMultiPicklistValue,
} from '../../../../services/utils/picklists';

/**
 * Returns the options of a picklist that depends on another one, such as the brands that exist for the
 * selected packs. In this example, `values` are the selected packs, such as "keg;can". A brand is returned if
 * it exists for at least one of them. If no pack is selected, all brands are returned, but the form disables
 * their field.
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
