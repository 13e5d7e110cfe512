/** An entry of a picklist as forms take it. */
export interface PicklistEntry {
  value: string;
  label: string;
  /** On which values of the controlling picklist the entry depends, as a Base64 bitmap. */
  validFor: string | null;
  /** Only old records have it: it is not on offer any more. */
  active?: false;
}
