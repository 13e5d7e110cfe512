/** A choice: what is shown, and what the screen gets for it. Picklist entries are such options. */
export interface SelectOption<Value = string> {
  value: Value;
  label: string;
}

/** Options that are shown as they are. */
export const optionsOf = (...values: string[]) => values.map((value) => ({ value, label: value }));
