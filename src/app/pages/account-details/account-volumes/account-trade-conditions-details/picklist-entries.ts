import type { PicklistEntry } from '../../../../models/picklist';
import { getDependentElements, labelsOrValues } from '../../../../services/utils/picklists';

/**
 * Returns the options of a picklist that depends on another one, such as the brands that exist for the
 * selected packs. In this example, `values` are the selected packs, such as "keg;can". A brand is returned if
 * it exists for at least one of them. If no pack is selected, all brands are returned, but the form disables
 * their field.
 *
 * If there are none, because the org no longer offers the pack, returns `storedValue`, the brand of the trade
 * condition, so that its field still shows it.
 */
export function allowedEntries(
  values: string,
  controlling: PicklistEntry[],
  dependent: PicklistEntry[],
  storedValue = '',
): PicklistEntry[] {
  const allowed = dependent.filter(
    (entry) =>
      !values ||
      values.split(';').some((value) => getDependentElements(controlling, value, [entry]).length),
  );
  return allowed.length ? allowed : storedOption(storedValue, dependent);
}

/**
 * Adds the stored value as an option if it consists of several values, joined by ";". The picklist itself
 * only has single values.
 */
export const withJoinedOption = (values: string, entries: PicklistEntry[]): PicklistEntry[] =>
  values.includes(';') ? [...storedOption(values, entries), ...entries] : entries;

/**
 * Returns an option for a stored value. Returns none if the value is empty or the picklist isn't downloaded.
 */
function storedOption(values: string, entries: PicklistEntry[]): PicklistEntry[] {
  const label = labelsOrValues(values, entries);
  return label ? [{ value: values, label, validFor: '' }] : [];
}
