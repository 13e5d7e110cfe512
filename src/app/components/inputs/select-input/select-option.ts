/** A choice: what is shown, and what the screen gets for it. Picklist entries are such options. */
export interface SelectOption<Value = string> {
  value: Value;
  label: string;
}
