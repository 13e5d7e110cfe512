/** Option of a select field: the user sees the label, the screen gets the value. Picklist entries fit too. */
export interface SelectOption<Value = string> {
  value: Value;
  label: string;
  /** False if the org no longer accepts the value. Old records can still have it. */
  active?: false;
}

/** Returns the active options, and inactive ones that are already selected. */
export const selectableOptions = <Option extends SelectOption<unknown>>(
  options: Option[],
  ...selectedValues: unknown[]
): Option[] =>
  options.filter(({ active, value }) => active !== false || selectedValues.includes(value));

/** Creates options whose labels are the same as their values. */
export const optionsOf = (...values: string[]) => values.map((value) => ({ value, label: value }));
