import type { PicklistEntry } from '../../../../models/picklist';
import { getDependentElements, labelsOrValues } from '../../../../services/utils/picklists';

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
 * Adds the value of a trade condition to the options if it is missing, so that its field still shows it. It is
 * missing if it consists of several values, joined by ";", or if the org no longer offers it. `entries` is the
 * whole picklist, which has the labels.
 */
export function withStoredValue(
  value: string,
  entries: PicklistEntry[],
  options = entries,
): PicklistEntry[] {
  const label = labelsOrValues(value, entries);
  return !label || options.some((option) => option.value === value)
    ? options
    : [{ value, label, validFor: '' }, ...options];
}
