import type { PicklistEntry } from '../../models/picklist';

export const labelOf = (value: string, entries: PicklistEntry[]) =>
  entries.find((entry) => entry.value === value)?.label ?? '';
