/** An entry of a picklist, as form fields need it. */
export interface PicklistEntry {
  value: string;
  label: string;
  /** Base64 bitmap of the entries in the controlling picklist for which this entry is valid. */
  validFor: string | null;
  /** Set to false if the entry can't be selected any more. Old records can still contain it. */
  active?: false;
}
