/**
 * Option of a drop-down list: the user sees the label, and the screen gets the value. Entries of the org's
 * picklists can also be used as options.
 */
export interface SelectOption<Value = string> {
  value: Value;
  label: string;
  /** Set to false if the org no longer accepts the value. Old records can still contain it. */
  active?: false;
}

/**
 * Returns the options that the user can select: all active ones, and inactive ones that are already selected.
 */
export const selectableOptions = <Option extends SelectOption<unknown>>(
  options: Option[],
  ...selectedValues: unknown[]
): Option[] =>
  options.filter(({ active, value }) => active !== false || selectedValues.includes(value));

/** Creates options for a drop-down list. The label of each option is the same as its value. */
export const optionsOf = (...values: string[]) => values.map((value) => ({ value, label: value }));
