/** A choice: what is shown, and what the screen gets for it. Picklist entries are such options. */
export interface SelectOption<Value = string> {
  value: Value;
  label: string;
  /** The org takes it no more, though old records still have it. */
  active?: false;
}

/** What can be chosen now, and what was chosen when it could. */
export const onOffer = <Option extends SelectOption<unknown>>(
  options: Option[],
  ...chosen: unknown[]
): Option[] => options.filter(({ active, value }) => active !== false || chosen.includes(value));

/** Options that are shown as they are. */
export const optionsOf = (...values: string[]) => values.map((value) => ({ value, label: value }));
