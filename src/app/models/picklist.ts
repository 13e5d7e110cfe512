/** An option of a picklist, as form fields need it. */
export interface PicklistEntry {
  value: string;
  label: string;
  /**
   * Some picklists depend on the value of another one, their parent. This text says for which of the parent's
   * values the option is valid: a bitmap of their positions, in Base64.
   */
  validFor: string | null;
  /** Set to false if users can no longer select the option. Old records can still contain it. */
  active?: false;
}
