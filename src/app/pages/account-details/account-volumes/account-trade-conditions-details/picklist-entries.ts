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
 * Adds the stored value of a trade condition to the options if the picklist doesn't have it, because it consists
 * of several values, joined by ";", or because the org no longer offers it. Also adds it if there are no other
 * options. Doesn't add a value that only doesn't fit the selected pack or brand, because the user has to select
 * another one. `entries` is the whole picklist.
 */
export function withStoredValue(
  value: string,
  entries: PicklistEntry[],
  options = entries,
): PicklistEntry[] {
  if (options.length && entries.some((entry) => entry.value === value)) return options;
  const label = labelsOrValues(value, entries);
  return label ? [{ value, label, validFor: '' }, ...options] : options;
}
