import type { PicklistEntry } from '../../models/picklist';
import type { Row } from '../../models/record';

export const getLabelByPicklistValue = (value: string, entries: PicklistEntry[]) =>
  entries.find((entry) => entry.value === value)?.label ?? '';

/**
 * Returns the label of a stored value, or the value itself if the picklist no longer contains it. Returns an
 * empty text until the picklist is loaded.
 */
export const labelOrValue = (value: string, entries: PicklistEntry[]) =>
  getLabelByPicklistValue(value, entries) || (entries.length ? value : '');

export const getValueByPicklistLabel = (label: string, entries: PicklistEntry[]) =>
  entries.find((entry) => entry.label === label)?.value ?? '';

/**
 * Returns the value of the entry with this label, ignoring case. Returns "false" if there is no such entry,
 * and an empty text for an empty label.
 */
export function getLabelByPicklistLabel(label: string, entries: PicklistEntry[]): string {
  const lowerCaseLabel = label.toLowerCase();
  const entry = entries.find((candidate) => candidate.label.toLowerCase() === lowerCaseLabel);
  return entry?.value ?? (label && 'false');
}

const joinLabels =
  (labelOf: typeof getLabelByPicklistValue) => (values: string, entries: PicklistEntry[]) =>
    values
      .split(';')
      .map((value) => labelOf(value, entries))
      .filter(Boolean)
      .join(', ');

/** Returns the labels of several values. The values are separated by ";", the labels by ", ". */
export const getLabelByMultiPicklistValue = joinLabels(getLabelByPicklistValue);

/**
 * Returns the labels of several values, as `labelOrValue` does for a single value. The values are separated
 * by ";", the labels by ", ".
 */
export const labelsOrValues = joinLabels(labelOrValue);

/** Returns the entries without those that the screens hide. `rows` are from `OcultarPicklistValueService`. */
export function withoutHidden(entries: PicklistEntry[], rows: Row[]): PicklistEntry[] {
  const hidden = rows.map((row) => row['Velmo_fld_valorAOcultar__c']);
  return entries.filter(({ value }) => !hidden.includes(value));
}

/**
 * Whether an entry of a dependent picklist is allowed while the entry at `position` is selected in the
 * controlling picklist. `validFor` is the bitmap of the dependent entry.
 */
export function isDependentValue(position: number, validFor: string | null): boolean {
  const byte = atob(validFor ?? '').charCodeAt(position >> 3);
  return !!(byte & (0x80 >> (position % 8)));
}

/**
 * Returns the entries of a dependent picklist that are allowed while `value` is selected in the controlling
 * picklist.
 */
export function getDependentElements(
  controlling: PicklistEntry[],
  value: string,
  dependent: PicklistEntry[],
): PicklistEntry[] {
  const position = controlling.findIndex((entry) => entry.value === value);
  if (position < 0) return [];
  return dependent.filter(({ validFor }) => isDependentValue(position, validFor));
}

/**
 * Finds the category of an objective. If several categories allow the objective, takes the last one in the
 * list. Returns the picklist entries of the category and the objective, which are empty if no category allows
 * the objective.
 */
export function getDependentElements2(
  objectives: PicklistEntry[],
  value: string,
  categories: PicklistEntry[],
): { categoria: PicklistEntry; objetivo: PicklistEntry } {
  const none = { value: '', label: '', validFor: '' };
  const categoria = getDependentElements(objectives, value, categories).at(-1);
  const objetivo = categoria && objectives.find((entry) => entry.value === value);
  return { categoria: categoria ?? none, objetivo: objetivo ?? none };
}
