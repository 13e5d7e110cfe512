import type { PicklistEntry } from '../../models/picklist';
import type { Row } from '../../models/record';

export const getLabelByPicklistValue = (value: string, entries: PicklistEntry[]) =>
  entries.find((entry) => entry.value === value)?.label ?? '';

/**
 * Returns the label of a stored value, or the value itself if the picklist no longer contains it. Empty until
 * the picklist is loaded.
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

/** Returns the result of `labelOrValue` for several values, which are separated by ";". */
export const labelsOrValues = joinLabels(labelOrValue);

/** Removes the entries that these rows of `OcultarPicklistValueService` hide. */
export function withoutHidden(entries: PicklistEntry[], rows: Row[]): PicklistEntry[] {
  const hidden = rows.map((row) => row['Velmo_fld_valorAOcultar__c']);
  return entries.filter(({ value }) => !hidden.includes(value));
}

/** Whether the bitmap allows a dependent entry for the controlling entry at this position. */
export function isDependentValue(position: number, validFor: string | null): boolean {
  const byte = atob(validFor ?? '').charCodeAt(position >> 3);
  return !!(byte & (0x80 >> (position % 8)));
}

/** Returns the dependent entries that a value of the controlling picklist allows. */
export function getDependentElements(
  controlling: PicklistEntry[],
  value: string,
  dependent: PicklistEntry[],
): PicklistEntry[] {
  const position = controlling.findIndex((entry) => entry.value === value);
  if (position < 0) return [];
  return dependent.filter(({ validFor }) => isDependentValue(position, validFor));
}

/** Returns an objective and the last category that allows it. Both are empty if there is none. */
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
